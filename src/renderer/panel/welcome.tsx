/*
 * Greets the user with a title, a message and a key hint, whose wording all arrives in the
 * `welcome` prop. The component keeps no state: its buttons only send an intent, to show the
 * settings or to start the demo.
 */
import type { Welcome as WelcomeState } from "../../core/panel/panelView";
import { Button } from "../controls/controls";
import { Icon } from "../controls/icons";
import { send } from "./send";

export function Welcome({ welcome: { title, message, primary, keys } }: { readonly welcome: WelcomeState }) {
  return (
    <section className="welcome">
      <div data-news>
        <Icon name="shippingbox.circle" size={72} class="accent" />
        <h2 className="title">{title}</h2>
        <p>{message}</p>
      </div>
      <div className="welcome-buttons unasked">
        <Button kind="primary" onClick={() => send("showSettings")}>
          {primary}
        </Button>
        <Button onClick={() => send("tryDemo")}>Try the demo</Button>
      </div>
      <p className="caption">{keys}</p>
    </section>
  );
}
