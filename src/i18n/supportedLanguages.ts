/** Every language of the app. Scripts read this list too, so this module imports nothing. */
export const languages = ["en", "zh-Hans", "zh-Hant"] as const;
export type Language = (typeof languages)[number];
