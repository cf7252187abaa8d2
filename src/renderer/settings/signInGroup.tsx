import { MAKER } from "../../core/maker";
import type { SignInSettings, SyncSettings } from "../../core/settings/settingsView";
import { Button, classes, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { Group, Problem } from "./group";
import { send } from "./send";
import { SyncRows } from "./syncRows";

interface SignInGroupProps {
  readonly signIn: SignInSettings;
  readonly sync: SyncSettings | null;
}

export function SignInGroup({ signIn, sync }: SignInGroupProps) {
  const { disabled, signedIn, lackingNote, warning, leftovers } = signIn;
  return (
    <Group label="Plandrel" symbol="link" disabled={disabled} details={<Details {...signIn} />}>
      <p hidden data-news>
        {signIn.step}
      </p>
      {signedIn && (
        <>
          <SignedIn name={signedIn} />
          <Organization signIn={signIn} />
        </>
      )}
      <SignInButtons signIn={signIn} />
      <SignInNews signIn={signIn} />
      {signedIn && warning && <Problem text={warning} />}
      {lackingNote && <p>{lackingNote}</p>}
      {sync && <SyncRows sync={sync} />}
      {leftovers.length > 0 && <Leftovers links={leftovers} />}
    </Group>
  );
}

function SignedIn({ name }: { readonly name: string }) {
  return (
    <p className="signed-in">
      <Icon name="checkmark.circle.fill" size={18} class="accent" />
      <strong className="selectable">{name}</strong>
    </p>
  );
}

function Organization({ signIn: { organization, loadingAccount } }: { readonly signIn: SignInSettings }) {
  return (
    <p className="setting">
      Zoho organization
      <span className="selectable">
        {loadingAccount && <Spinner mini title="Reading the account" />} {organization}
      </span>
    </p>
  );
}

function Details({ signedIn }: SignInSettings) {
  return (
    <>
      {!signedIn && (
        <>
          <p>
            Tessan has one sign-in: your Quorvel account, the one you use for the Plandrel. Tessan reaches Zoho Books,
            Inventory and CRM through the Plandrel with your own Plandrel Zoho connections, so there's no Zoho sign-in
            here and Tessan keeps no Zoho password or token. The same sign-in makes Square payment links and gives
            Tessan Quorvel's AI.
          </p>
          <p className="caption">
            Signing in also syncs your appearance with your Quorvel account, unless you turned sync off here: if your
            account has one, this PC uses it. You can turn sync off in Settings → Appearance.
          </p>
        </>
      )}
      <p className="caption">
        With this sign-in Tessan shows the designs behind a quote, and checks paid quotes before they become sales
        orders. The Plandrel sign-in also lets Tessan edit Zoho Books customers (and the Zoho CRM records linked to
        them), quotes, sales orders, invoices, retainer invoices, credit notes and payments received, and Zoho Inventory
        items, composite items, packages and sales returns; correcting a return receipt deletes it and records it again.
        Tessan makes these edits only when you save a record in its editor or choose Save to customer in a paid quote's
        sales order checks; the Plandrel makes them with your own Plandrel Zoho Books and Inventory connection. A
        checkout paid in full (Take payment in person) also has the Plandrel accept its quote and record the sale, and a
        refund or exchange (Refund or exchange a sale) has it record the refund, taking units never collected off the
        pickup sales order and invoice.
      </p>
    </>
  );
}

function SignInButtons({ signIn }: { readonly signIn: SignInSettings }) {
  const { signedIn, zohoNote, isSigningIn, cancellable, loadingAccount } = signIn;
  const isAsked = !signedIn || zohoNote !== null;
  return (
    <div className="button-row">
      <Button kind={isAsked ? "primary" : "secondary"} disabled={isSigningIn} onClick={() => send("signInToPlandrel")}>
        <span className="one-place">
          <span className={classes(isSigningIn && "unseen")}>{signedIn ? "Sign in again" : "Sign in to Quorvel"}</span>
          <span className={classes(!isSigningIn && "unseen")}>Signing in…</span>
        </span>
      </Button>
      <Button class={cancellable ? "" : "unseen"} onClick={() => send("cancelPlandrelSignIn")}>
        Cancel sign-in
      </Button>
      {signedIn && (
        <>
          <Button
            class="at-end"
            label="Refresh account"
            disabled={loadingAccount}
            onClick={() => send("refreshPlandrelAccount")}
          >
            Refresh
          </Button>
          <Button destructive onClick={() => send("disconnect")}>
            Sign out
          </Button>
        </>
      )}
    </div>
  );
}

function OpenService() {
  return (
    <Button kind="plain" onClick={() => send("openURL", MAKER.service)}>
      Open the Plandrel
    </Button>
  );
}

function SignInNews({ signIn }: { readonly signIn: SignInSettings }) {
  const { signedIn, isSigningIn, message, zohoNote, organizationNote } = signIn;
  const isTroubled = (message ?? zohoNote ?? organizationNote) !== null;
  return (
    <div className="one-place sign-in-news">
      <p className={classes("caption", !isSigningIn && "unseen")}>
        {isSigningIn && <Spinner mini title="Signing in" />} Finish signing in in your browser. If your browser asks to
        open Quorvel Tessan, allow it.
      </p>
      <p className={classes("caption", (isSigningIn || isTroubled) && "unseen")}>
        {signedIn ? (
          "Sign out removes the sign-in from this PC, with every search directory and synced Books reference. Payment links already made stay with the Plandrel, which goes on recording their payments. Signing out also clears the quote you are building."
        ) : (
          <>
            You need a Plandrel account with Zoho Books connected (and Zoho CRM, for new customers). Connect them in the
            Plandrel under Account. <OpenService />
          </>
        )}
      </p>
      {!isSigningIn && isTroubled && (
        <div>
          {message && <Problem text={message} />}
          {zohoNote && <Problem text={zohoNote} />}
          {organizationNote && (
            <Problem text={organizationNote}>
              <OpenService />
            </Problem>
          )}
        </div>
      )}
    </div>
  );
}

function Leftovers({ links }: { readonly links: readonly string[] }) {
  return (
    <div>
      <Problem text="Tessan no longer checks the payment links it made itself before it used the Plandrel. Finish these by hand: record any payment on the retainer invoice in Zoho Books, or cancel the invoice in Square and void the retainer invoice." />
      <ul className="leftovers selectable">
        {links.map(link => (
          <li key={link}>{link}</li>
        ))}
      </ul>
    </div>
  );
}
