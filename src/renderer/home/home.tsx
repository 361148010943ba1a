import './home.css';
import { ManageSocialsLink } from '../frame/top-bar/manage-socials-link.tsx';
import { TopBar } from '../frame/top-bar/top-bar.tsx';
import { HomeStreamers } from './home-streamers.tsx';
import { OpenPanel } from './open-panel.tsx';

/** Where the work begins. */
export const Home = () => (
  <>
    <TopBar screen="home">
      <ManageSocialsLink />
    </TopBar>
    <main className="sv-home">
      <OpenPanel />
      <HomeStreamers />
    </main>
  </>
);
