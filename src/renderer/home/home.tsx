import { TopBar } from '../frame/top-bar/top-bar.tsx';

/** The user's streamers. */
export const Home = () => (
  <>
    <TopBar screen="home" />
    <main />
  </>
);
