import { getImagePickerAssetExtension } from "./picturePicker";

test.each([
  [{ uri: "file:///a/b.png", mimeType: "image/jpeg" }, "jpg"],
  [{ uri: "file:///a/b", mimeType: "image/webp" }, "webp"],
  [{ uri: "file:///a.b/IMG_1.HEIC" }, "HEIC"],
  [{ uri: "file:///a/b.png?width=1.5" }, "png"],
  [{ uri: "content://media/external/images/17" }, "jpg"],
])("the extension of %j is '%s'", (picture, extension) => {
  expect(getImagePickerAssetExtension(picture)).toBe(extension);
});
