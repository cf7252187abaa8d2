/** Also of what no bitmap can be made of, such as a drawing in SVG. Its pixels are decoded only when it is drawn. */
export async function loadedImage(file: File): Promise<HTMLImageElement> {
  const image = new Image();
  await new Promise((resolve, reject) => {
    image.onload = resolve;
    image.onerror = reject;
    const reader = new FileReader();
    reader.onload = () => Object.assign(image, { src: reader.result });
    reader.onerror = reject;
    reader.readAsDataURL(file);
  });
  if (image.naturalWidth === 0 || image.naturalHeight === 0) throw new Error("The image is empty.");
  return image;
}
