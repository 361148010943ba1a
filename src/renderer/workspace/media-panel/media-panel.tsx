/** The files of the project. */
export const MediaPanel = () => null;
