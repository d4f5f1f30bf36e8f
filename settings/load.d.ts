export function loadBuildSettings(): void;
export function loadSettings(name?: string): void;
export function rememberSettings(project: string): void;
export function settingsFingerprint(): string;
