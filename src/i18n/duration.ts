/** Splits whole seconds into what a countdown shows. */
export const timeUnits = (seconds: number) => ({
  days: Math.floor(seconds / 86_400),
  hours: Math.floor(seconds / 3600) % 24,
  minutes: Math.floor(seconds / 60) % 60,
  seconds: seconds % 60,
});

export const twoDigits = (value: number) => String(value).padStart(2, "0");
