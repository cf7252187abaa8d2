import { useMemo } from "react";
import { qrCode, qrExtent, qrPath } from "../../core/chatGPT/qrCode/qrCode";

interface QRPictureProps {
  readonly text: string;
  /** Description for screen readers. */
  readonly label: string;
}

/** Black on white in every theme, because some phones can't scan other colours. */
export function QRPicture({ text, label }: QRPictureProps) {
  const { extent, path } = useMemo(() => {
    const code = qrCode(text, "L");
    return { extent: qrExtent(code), path: qrPath(code) };
  }, [text]);
  return (
    <svg className="qr-picture" viewBox={`0 0 ${extent} ${extent}`} shapeRendering="crispEdges" role="img">
      <title>{label}</title>
      <path fill="white" d={`M0 0h${extent}v${extent}H0z`} />
      <path fill="black" d={path} />
    </svg>
  );
}
