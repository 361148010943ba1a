import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { z } from 'zod';
import { TOOL_NAMES, type ToolName } from '../../shared/system/tools-status.ts';
import { buildSettings } from '../build-settings.ts';
import { resourcesFolder } from '../core/resources.ts';
import { inUserData } from '../core/user-data.ts';
import { devSetting } from '../dev-settings.ts';

const ToolArchiveSchema = z.object({
  name: z.enum(TOOL_NAMES),
  version: z.string().min(1).max(60),
  signed: z.boolean().exactOptional(),
  file: z.string().regex(/^[\w.-]+\.tar\.br$/),
  sha256: z.string().regex(/^[0-9a-f]{64}$/),
  bytes: z.int().positive(),
});
/** A tar archive, compressed with Brotli, of one of the tools. */
export type ToolArchive = z.infer<typeof ToolArchiveSchema>;

const ManifestSchema = z.object({
  version: z.literal(1),
  target: z.string().min(1),
  tools: z.array(ToolArchiveSchema),
});

export const toolsFolder = inUserData('tools');

/** Where archives come from: a source build has no such place, and finds its tools where the system has them. */
export const downloadsAddress = () => devSetting('STROVIA_TOOLS_URL') ?? buildSettings.downloads;

let archives: readonly ToolArchive[] | undefined;

/** What this build fetches for itself, in the order in which it is needed. */
export function toolArchives(): readonly ToolArchive[] {
  archives ??= readToolsManifest();
  return archives;
}

function readToolsManifest(): readonly ToolArchive[] {
  const path = devSetting('STROVIA_TOOLS_MANIFEST') ?? (SHIPPED ? join(resourcesFolder, 'tools.json') : null);
  if (!path || !downloadsAddress() || !existsSync(path)) return [];
  try {
    const { tools } = ManifestSchema.parse(JSON.parse(readFileSync(path, 'utf8')));
    return TOOL_NAMES.flatMap((name) => tools.filter((tool) => tool.name === name));
  } catch (error) {
    console.error('[tools] the tools manifest is unreadable:', error);
    return [];
  }
}

export const archivesOf = (name: ToolName) => toolArchives().filter((tool) => tool.name === name);

export const manifestToolVersion = (name: ToolName) => archivesOf(name)[0]?.version ?? null;

export function toolFolderName({ name, version, signed }: ToolArchive): string {
  return `${name}-${version.replace(/[^A-Za-z0-9_.-]/g, '_')}${signed ? '-signed' : ''}`;
}

export const folderOf = (tool: ToolArchive) => join(toolsFolder, toolFolderName(tool));

/** Written last: a folder without it was being unpacked when something ended that. */
export const completeMarker = (tool: ToolArchive) => join(folderOf(tool), '.complete');

export const toolReady = (tool: ToolArchive) => existsSync(completeMarker(tool));

/** Where a tool that has arrived lies. */
export function toolFolder(name: ToolName): string | null {
  const ready = archivesOf(name).find(toolReady);
  return ready ? folderOf(ready) : null;
}
