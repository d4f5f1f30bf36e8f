/** True in builds that talk to this repository's own sandbox instead of the real services. */
export const SANDBOX = process.env.EXPO_PUBLIC_SANDBOX === "true";
