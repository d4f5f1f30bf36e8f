// Node has its own source of randomness.
export {};
