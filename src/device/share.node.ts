export const hasShareSheet = true;
export const canShare = async () => false;
export const shareText = async (_message: string, _title?: string) => false;
