import { useIsCovered } from "./useIsCovered";

const running = { animationPlayState: "running" } as const;
const paused = { animationPlayState: "paused" } as const;

/**
 * Belongs into the style of every endless animation. Each of its frames has Reanimated commit the whole
 * view tree, also from a covered screen. A paused one stays as it is, so nothing jumps while the next
 * screen slides in.
 */
export const useRest = () => (useIsCovered() ? paused : running);
