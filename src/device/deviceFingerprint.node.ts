export const deviceFingerprint = async () => "test-device";
