/** Leaves no more than the site of each web address: what follows may be signed for its user, or hold a token. */
export const redactAddresses = (text: string) => text.replace(/(https?:\/\/)(?:[^\s/?#]*@)?([^\s/?#]*)\S*/gi, '$1$2');
