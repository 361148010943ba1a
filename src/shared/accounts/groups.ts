import type { AccountsDocument, BrandGroup, SocialAccount } from './accounts-document.ts';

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
  const name = accounts.groups.find(({ id }) => id === groupId)?.name;
  if (name) return name;
  const first = firstMember(accounts, groupId);
  return first ? `@${first.handle}` : '';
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
