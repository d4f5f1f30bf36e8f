// A browser has its own source of randomness.
export {};
