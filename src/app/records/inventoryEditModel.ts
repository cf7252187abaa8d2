import type { EditResult } from "../../core/records/editorView";
import type { EditGrant } from "./editAccess";
import { EditorModel } from "./editorModel";

/**
 * Base class of the item and package editors. Their changes affect no amount that is owed, so the user has nothing to
 * confirm.
 */
export abstract class InventoryEditModel<
  Target,
  Form extends { readonly read: { readonly blocked: string | null } },
  Input,
> extends EditorModel<Target, Form, Input, never> {
  protected grantFor(): EditGrant {
    return "catalog";
  }

  protected changesToConfirm(): null {
    return null;
  }

  protected confirmed(input: Input): Input {
    return input;
  }

  protected outcome(): EditResult {
    const text = this.isDemo ? "Saved in the demo only. Nothing was sent to Zoho." : "Saved in Zoho Inventory.";
    return { text, isPartial: false };
  }
}
