/** The first screen does without the animation library; see the other one of this name. */
export function quietAnimations() {}
