/** The id of a record that the interface creates. */
export const newId = (): string => crypto.randomUUID();
