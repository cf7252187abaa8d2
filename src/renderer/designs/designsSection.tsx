import type { DesignsSection as DesignsState } from "../../core/designs/designsView";

export function DesignsSection({ designs: _designs }: { readonly designs: DesignsState }) {
  return null;
}
