/** The settings of the whole project. */
export const ProjectPanel = () => null;
