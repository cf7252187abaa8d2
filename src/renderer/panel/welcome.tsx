import type { Welcome as WelcomeState } from "../../core/panel/panelView";
import { Icon } from "../controls/icons";

export function Welcome({ welcome: { title, message, keys } }: { readonly welcome: WelcomeState }) {
  return (
    <section className="welcome">
      <Icon name="shippingbox.circle" size={72} class="accent" />
      <h2>{title}</h2>
      <p>{message}</p>
      <p className="caption">{keys}</p>
    </section>
  );
}
