/** The video as it will be rendered. */
export const Preview = () => null;
