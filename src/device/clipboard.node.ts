export const copyText = async (_text: string) => {};
