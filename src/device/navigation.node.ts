export function openRoute(_pathname: string, _params?: Record<string, unknown>) {}
