export const onNetworkChange = (_listener: (isConnected: boolean) => void) => () => {};
