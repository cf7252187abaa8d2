import { type ReactNode, useRef, useState } from "react";
import { Button, Spinner } from "../../controls/controls";
import { THEME_PICTURES } from "./pictures/decodedPicture";

interface PictureButtonProps {
  /** Resolves when the picture has been processed. The button shows a spinner until then. */
  readonly onChoose: (file: File) => Promise<void>;
  readonly children: ReactNode;
}

export function PictureButton({ onChoose, children }: PictureButtonProps) {
  const chooser = useRef<HTMLInputElement>(null);
  const [underWay, setUnderWay] = useState(0);

  async function read(file: File) {
    setUnderWay(count => count + 1);
    await onChoose(file);
    setUnderWay(count => count - 1);
  }

  return (
    <>
      <input
        ref={chooser}
        type="file"
        accept={THEME_PICTURES.join()}
        hidden
        onChange={({ currentTarget }) => {
          const file = currentTarget.files?.[0];
          currentTarget.value = ""; // Lets the user choose the same file again.
          if (file) void read(file);
        }}
      />
      <Button onClick={() => chooser.current?.click()}>
        {children}
        {underWay > 0 && <Spinner mini title="Reading the picture" />}
      </Button>
    </>
  );
}
