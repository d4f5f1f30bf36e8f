import { biometricTypes, sensor } from "@/device/biometrics.node";
import { getItem, setItem } from "@/device/secureStore";
import { BiometricService } from "./biometricService";

const key = "zorvi.biometric_settings";
const { fingerprint, face, iris } = biometricTypes;

test.each([
  [[face, fingerprint], "fingerprint"],
  [[iris, face], "face_id"],
  [[iris], "iris"],
  [[], "none"],
])("a device that supports %j has the type name %s", async (types, name) => {
  sensor.types = types;
  const service = new BiometricService();
  await service.ready();
  expect(service.getCapability()?.primaryTypeName).toBe(name);
});

test("the choice survives a restart, and declining the offer never switches protection off", async () => {
  const first = new BiometricService();
  expect(first.getSettings()).toBeNull();
  await first.ready();
  expect(first.getSettings()).toEqual({ enabled: false });
  await first.setEnabled(true);

  const second = new BiometricService();
  // This runs before the stored settings have been read.
  await second.setDismissed();
  expect(JSON.parse((await getItem(key))!)).toEqual({ enabled: true, dismissed: true });
});

test("a damaged settings record counts as switched off", async () => {
  await setItem(key, "{");
  expect(await new BiometricService().loadSettings()).toEqual({ enabled: false });
});

test("the prompt is skipped only for a named target", async () => {
  await setItem(key, '{"enabled":false}');
  const service = new BiometricService();
  expect(await service.authenticate()).toEqual({ success: false, errorCode: "not_available" });
  await service.ready();
  expect(await service.authenticate({ target: "wallet_export" })).toMatchObject({ skipped: true });
  expect(sensor.prompts).toHaveLength(0);
  for (const target of ["enable_biometrics", undefined, undefined] as const) {
    expect(await service.authenticate({ ...(target && { target }) })).toEqual({ success: true });
  }
  expect(sensor.prompts).toHaveLength(3);
  expect(sensor.prompts[0]).toMatchObject({
    disableDeviceFallback: true,
    biometricsSecurityLevel: "strong",
  });
});

test("setting the phone's clock back spares nobody the prompt", async () => {
  await setItem(key, '{"enabled":true}');
  const service = new BiometricService();
  await service.ready();
  const pay = () => service.authenticate({ target: "transaction_confirm" });
  await pay();
  const clock = jest.spyOn(Date, "now").mockReturnValue(Date.now() - 86_400_000);
  expect(await pay()).toEqual({ success: true });
  clock.mockRestore();
});
