/** Gives up what waits for the browser: a sign-in, a login being linked, or one being moved. */
export const cancelSignIn = () =>
  strovia.signInCancel().catch((error) => console.error("[sign-in] it couldn't be cancelled", error));
