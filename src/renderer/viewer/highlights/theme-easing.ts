/** A motion curve of the stylesheet, for motion that runs in script. */
export const themeEasing = (name: '--ease-spring' | '--ease-settle') =>
  getComputedStyle(document.documentElement).getPropertyValue(name).trim() || 'cubic-bezier(0.16, 1, 0.3, 1)';
