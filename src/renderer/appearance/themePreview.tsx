import type { CSSProperties } from "react";
import type { ThemeCard } from "../../core/appearance/appearanceView";
import type { Scheme, ThemePalette } from "../../core/appearance/theme";

interface ThemePreviewProps {
  readonly card: ThemeCard;
  readonly scheme: Scheme;
}

/**
 * Small picture of the app's window in the theme's colours. Each `i` represents a text, and each `b` a shape around a
 * text.
 */
export function ThemePreview({ card, scheme }: ThemePreviewProps) {
  const { roundness, header, selection, buttons } = card.look;
  return (
    <span
      className="theme-preview"
      aria-hidden="true"
      data-head={header}
      data-chosen={selection}
      data-button={buttons}
      style={{ ...colors(card[scheme]), "--roundness": roundness } as CSSProperties}
    >
      <span className="preview-head">
        <b />
        <i />
        <b />
      </span>
      <span className="preview-list">
        <b>
          <i />
        </b>
        <b>
          <i />
        </b>
        <b>
          <i />
        </b>
      </span>
      <span className="preview-pane">
        <i />
        <i />
        <i />
        <b>
          <i />
        </b>
      </span>
    </span>
  );
}

/** Overrides the colours of the current theme inside the preview. */
function colors(palette: ThemePalette): object {
  return {
    "--background": palette.background,
    "--sidebar": palette.list,
    "--surface": palette.surface,
    "--text": palette.text,
    "--secondary": palette.secondaryText,
    "--accent": palette.accent,
    "--button-fill": palette.button,
    "--button-text": palette.buttonText,
    "--warning": palette.warning,
    "--set-selection": palette.selection ?? "initial", // Prevents the preview from inheriting the current theme's selection colour.
  };
}
