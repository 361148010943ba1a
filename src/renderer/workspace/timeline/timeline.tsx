/** The project's rows over time, with their tools. */
export const Timeline = () => null;
