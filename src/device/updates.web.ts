export const runningUpdate = { id: "", isEmbedded: true };

export const reloadApp = async () => window.location.reload();
