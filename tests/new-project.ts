import type { Page } from 'playwright-core';
import type { Project } from '../src/shared/project/document.ts';

/** What an edit makes of a new project of these files. Nobody searches it for facecams: that keeps a machine busy. */
export async function newProject(
  page: Page,
  paths: readonly string[],
  edit = (project: Project): Project => project,
): Promise<Project> {
  const made = await page.evaluate(async (files) => (await strovia.newProject([...files])) as Project, paths);
  const project = { ...edit(made), facecamsChecked: made.media.map(({ id }) => id) };
  await page.evaluate((edited) => strovia.saveProject(edited), project);
  return project;
}
