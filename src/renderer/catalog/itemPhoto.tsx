import { Icon } from "../controls/icons";

interface ItemPhotoProps {
  /** In pixels; the tile is square. */
  readonly size: number;
  readonly composite: boolean;
  /** What assistive technology calls the item. Without it the tile is decoration. */
  readonly label?: string;
}

/** The place of an item's photo, with the box that the item comes in. */
export function ItemPhoto({ size, composite, label }: ItemPhotoProps) {
  return (
    <span className="item-photo" style={{ width: size, height: size }}>
      <Icon
        name={composite ? "shippingbox.fill" : "shippingbox"}
        size={Math.round(size * 0.38)}
        {...(label && { label: `No photo for ${label}` })}
      />
    </span>
  );
}
