/** In the browser, the picture is saved as a download. */
export async function savePicture(base64: string, name: string): Promise<boolean> {
  const link = Object.assign(document.createElement("a"), {
    href: `data:image/png;base64,${base64}`,
    download: name,
  });
  link.click();
  return true;
}
