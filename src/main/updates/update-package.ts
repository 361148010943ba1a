import type { Release } from './update-feed.ts';

/** How one kind of package brings itself up to date. */
export interface UpdatePackage {
  /** What the feed offers. */
  look(): Promise<Release>;
  /** Fetches a release and checks that the maker made it. */
  fetch(release: Release, onProgress: (share: number) => void): Promise<void>;
  /** Puts what was fetched in the place of what runs. The last thing that the application does, so it can't wait. */
  install(): void;
  /** Starts the application anew as soon as this process has ended. */
  restart(): void;
}
