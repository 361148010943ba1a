/** The properties of what is selected. */
export const Inspector = () => null;
