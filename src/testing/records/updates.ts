import type { UpdateSystem } from "../../app/updates/updateSystem";

/** Update system of a build that doesn't update itself, unless `system` changes that. */
export function updateSystem(system: Partial<UpdateSystem> = {}): UpdateSystem {
  return {
    version: "0.16.0",
    build: "1674.1",
    configuration: null,
    isSigned: () => false,
    installer: { download: async () => {}, start: async () => {}, remove: () => {} },
    readFeed: async () => ({ status: 404, text: "" }),
    ask: async ({ buttons, cancelButton = buttons.length - 1 }) => cancelButton,
    isAttended: () => false,
    typingStopped: async () => {},
    workEnded: () => null,
    quit: () => {},
    ...system,
  };
}
