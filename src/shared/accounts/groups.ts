import type { AccountsDocument, BrandGroup, SocialAccount } from './accounts-document.ts';
import { SOCIAL_MARKS } from './social-platforms.ts';

/** The groups with their social accounts, in the order in which the first of each stands in the document. */
export function groupsWithMembers(accounts: AccountsDocument): { group: BrandGroup; members: SocialAccount[] }[] {
  return [...new Set(accounts.socials.map(({ groupId }) => groupId))].flatMap((groupId) => {
    const group = accounts.groups.find(({ id }) => id === groupId);
    return group ? [{ group, members: accounts.socials.filter((social) => social.groupId === groupId) }] : [];
  });
}

export const firstMember = (accounts: AccountsDocument, groupId: string) =>
  accounts.socials.find((social) => social.groupId === groupId);

export function groupName(accounts: AccountsDocument, groupId: string): string {
  return accounts.groups.find(({ id }) => id === groupId)?.name || groupHandle(accounts, groupId);
}

/** A group by its first account. */
export function groupHandle(accounts: AccountsDocument, groupId: string): string {
  const first = firstMember(accounts, groupId);
  return first ? `@${first.handle}` : '';
}

/** What the screen calls a group: where another one has the same name, its platforms are told too. */
export function toldApart(accounts: AccountsDocument, groupId: string, nameOf = groupName): string {
  const name = nameOf(accounts, groupId);
  const isAlike = accounts.groups.some(({ id }) => id !== groupId && nameOf(accounts, id) === name);
  if (!isAlike || !name) return name;
  const members = accounts.socials.filter((social) => social.groupId === groupId);
  return `${name} (${[...new Set(members.map(({ platform }) => SOCIAL_MARKS[platform].name))].join(', ')})`;
}

export const changeGroup = (
  accounts: AccountsDocument,
  groupId: string,
  changes: Partial<Omit<BrandGroup, 'id'>>,
): AccountsDocument => ({
  ...accounts,
  groups: accounts.groups.map((group) => (group.id === groupId ? { ...group, ...changes } : group)),
});

/** Gives the template to exactly these groups: any other group that had it is left without one. */
export function linkTemplate(accounts: AccountsDocument, templateId: string, groupIds: readonly string[]) {
  const linked = (group: BrandGroup): BrandGroup => {
    if (groupIds.includes(group.id)) return { ...group, templateId };
    return group.templateId === templateId ? { ...group, templateId: null } : group;
  };
  return { ...accounts, groups: accounts.groups.map(linked) };
}
