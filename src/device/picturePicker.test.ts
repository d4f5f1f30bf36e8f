import { launchImageLibraryAsync } from "expo-image-picker";
import { getImagePickerAssetExtension, pickPicture } from "./picturePicker";

jest.mock("expo-image-picker", () => ({
  launchImageLibraryAsync: jest.fn(async () => ({ assets: null })),
  UIImagePickerPreferredAssetRepresentationMode: { Compatible: "compatible" },
}));

test("an iPhone is asked for a compatible picture, because its default is HEIC", async () => {
  await pickPicture({ quality: 0.8 });
  expect(launchImageLibraryAsync).toHaveBeenCalledWith(
    expect.objectContaining({ preferredAssetRepresentationMode: "compatible" }),
  );
});

test.each([
  [{ uri: "file:///a/b.png", mimeType: "image/jpeg" }, "jpg"],
  [{ uri: "file:///a/b", mimeType: "image/webp" }, "webp"],
  [{ uri: "file:///a.b/IMG_1.HEIC" }, "HEIC"],
  [{ uri: "file:///a/b.png?width=1.5" }, "png"],
  [{ uri: "content://media/external/images/17" }, "jpg"],
])("the extension of %j is '%s'", (picture, extension) => {
  expect(getImagePickerAssetExtension(picture)).toBe(extension);
});
