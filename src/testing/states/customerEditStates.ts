import { panelState } from "../../app/panel/panelState";
import { annAndBob, CustomerEditing, MAPLE } from "../people/customerEditing";
import { demoModel } from "../people/models";
import { MemoryService } from "../service/memoryService";
import { READ_CUSTOMER, SAVE_CUSTOMER } from "../service/records/customers";
import { BUILD } from "./panelStates";

const LONG =
  "Bartholomew-Alexander Featherstonehaugh & Daughters Custom Kitchens and Baths of Worthington and Upper Arlington, LLC";

function shown({ app }: CustomerEditing): object {
  return panelState(app, ...BUILD);
}

/** Every state of the customer editor, for tests of the page. */
export const CUSTOMER_EDITORS = {
  filled: async () => shown(await CustomerEditing.of("Ann")),
  bare: async () => shown(await CustomerEditing.of("Bob")),
  async sameAddress() {
    const service = new MemoryService(annAndBob({ shipping_address: MAPLE, contact_name: LONG, company_name: LONG }));
    return shown(await CustomerEditing.of("Barth", service));
  },
  async problem() {
    const at = await CustomerEditing.of("Bob");
    at.type({ phone: "614 555 0199" });
    return shown(at);
  },
  async saved() {
    const at = await CustomerEditing.of("Ann");
    at.type({ name: "Ann Smith-Jones" });
    await at.save();
    return shown(at);
  },
  async nameTaken() {
    const at = await CustomerEditing.of("Ann");
    at.type({ name: "Bob Lee" });
    await at.save();
    return shown(at);
  },
  async doubtful() {
    const service = new MemoryService(annAndBob());
    const at = await CustomerEditing.of("Ann", service);
    service.next(SAVE_CUSTOMER, { answer: "dropped", landed: true });
    at.type({ name: "Ann Smith-Jones" });
    await at.save();
    return shown(at);
  },
  async unread() {
    const service = new MemoryService(annAndBob());
    service.next(READ_CUSTOMER, { answer: "dropped" });
    return shown(await CustomerEditing.of("Ann", service));
  },
  async demo() {
    const app = demoModel();
    app.search.switchMode("customers");
    const at = new CustomerEditing(app);
    await at.open();
    return shown(at);
  },
} as const;
