import { TopBar } from '../frame/top-bar/top-bar.tsx';

/** The user's social accounts, in their groups. */
export const ManageSocials = () => (
  <>
    <TopBar screen="socials" />
    <main />
  </>
);
