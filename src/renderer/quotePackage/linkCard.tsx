import type { PackageLinkCard } from "../../core/quotePackage/packageView";
import { Amount } from "../controls/controls";

export function LinkCard({ link }: { readonly link: PackageLinkCard }) {
  const { title, amount, status, problem, url, isCopied } = link;
  return (
    <section className="package-link selectable" aria-label="Payment link">
      <p data-news>
        <strong className="document-number">{title}</strong> <b className="caption status">{status}</b>
      </p>
      <strong className="figure" data-news>
        <Amount text={amount} />
      </strong>
      <div className="caption">
        {problem && <p className="warning">{problem}</p>}
        {url && <p className="package-address">{url}</p>}
        {url && (
          <p>
            {isCopied && <span data-news>Copied.</span>} The Square link is also listed under each quote, with Email…
            and Text….
          </p>
        )}
      </div>
    </section>
  );
}
