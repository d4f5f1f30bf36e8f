/** The browser has no haptics. */
export const impact = async (_style: string) => {};
export const notice = async (_kind: string) => {};
export const selection = async () => {};
export const vibrate = (_timings: number | number[]) => {};
export const stopVibration = () => {};
