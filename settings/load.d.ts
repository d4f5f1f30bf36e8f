export function loadSettings(name?: string): void;
export function settingsFingerprint(): string;
