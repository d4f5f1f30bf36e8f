/** Does nothing in the browser, so that the first screen doesn't have to load Reanimated. */
export function quietAnimations() {}
