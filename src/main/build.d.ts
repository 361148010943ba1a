/** Whether this is the form that users install: development overrides are not even in its code. */
declare const SHIPPED: boolean;
/** The short id of the commit that was built; empty outside a git checkout. */
declare const COMMIT: string;

/** The file's content as a data address. */
declare module '*.png?inline' {
  const address: string;
  export default address;
}
