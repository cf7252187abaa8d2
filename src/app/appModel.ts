import type { StorefrontPhotos } from "../core/catalog/storefrontPhotos";
import type { StreamTransport, Transport } from "../core/http/transport";
import type { SafeStorageBox } from "../core/storage/secrets";
import { ThemeLibrary } from "./appearance/themeLibrary";
import { CatalogModel } from "./catalog/catalogModel";
import { ItemsModel } from "./catalog/itemsModel";
import { type PhotoDownload, PhotoLibrary } from "./catalog/photoLibrary";
import { copier } from "./panel/copier";
import { SearchModel } from "./panel/searchModel";
import { Toast } from "./panel/toast";
import { ConnectionModel } from "./plandrel/connectionModel";
import { LegacyPaymentLinks } from "./plandrel/legacyPaymentLinks";
import { PlandrelCredentialStore } from "./plandrel/plandrelCredentialStore";
import { PlandrelPaymentModel } from "./plandrel/plandrelPaymentModel";
import type { AppPlatform } from "./shell/platform";
import { removeLegacyAssistantKey, removeLegacyZohoConnection } from "./storage/legacyFiles";
import type { FileStorage } from "./storage/persistence";
import type { Preferences } from "./storage/preferences";
import { PreferencesModel } from "./storage/preferencesModel";

export interface AppModelOptions {
  readonly storage: FileStorage;
  readonly secrets: SafeStorageBox;
  readonly platform: AppPlatform;
  /** A preview build never signs in. It shows the demo. */
  readonly isPreview: boolean;
  readonly transport: Transport;
  /** Null: the answers of the service's AI arrive whole. */
  readonly streamTransport: StreamTransport | null;
  /** The address of the company's service. */
  readonly service: string;
  readonly storefront: StorefrontPhotos;
  readonly photoDownload: PhotoDownload;
}

/** Owns every model and connects them. Callers take the model that they need: `app.items.query`. */
export class AppModel {
  readonly toast: Toast;
  readonly preferences: PreferencesModel;
  readonly themes: ThemeLibrary;
  readonly pictures: PhotoLibrary;
  readonly payments: PlandrelPaymentModel;
  readonly connection: ConnectionModel;
  readonly catalog: CatalogModel;
  readonly items: ItemsModel;
  readonly search: SearchModel;

  panelVisible = false;
  /** Why the keys that open the panel don't work, or null. */
  shortcutError: string | null = null;

  private readonly listeners = new Set<() => void>();

  constructor(readonly options: AppModelOptions) {
    const { storage, secrets, platform, isPreview, transport, streamTransport, service } = options;
    const notify = () => this.notify();
    this.toast = new Toast(notify);
    const copy = copier(platform, this.toast);
    this.preferences = new PreferencesModel(storage, before => this.preferencesChanged(before));
    this.themes = new ThemeLibrary(storage, notify);
    this.pictures = new PhotoLibrary(storage, options.storefront, options.photoDownload, notify);
    const credentials = new PlandrelCredentialStore(storage, secrets);
    const legacy = new LegacyPaymentLinks(storage);
    this.payments = new PlandrelPaymentModel(
      { credentials, legacy, platform, isPreview, transport, streamTransport, service },
      notify,
    );
    this.payments.onStatus = text => this.toast.show(text);
    this.connection = new ConnectionModel(this.preferences);
    this.catalog = new CatalogModel(this.preferences, () => this.items.updateResults());
    this.items = new ItemsModel(this.catalog, this.preferences, this.connection, copy, notify);
    this.search = new SearchModel({ items: this.items }, this.connection, notify);
    if (isPreview) this.useDemo();
    else this.begin();
  }

  /** Gives the function that ends the subscription. */
  subscribe(listener: () => void): () => void {
    this.listeners.add(listener);
    return () => this.listeners.delete(listener);
  }

  notify(): void {
    for (const listener of this.listeners) listener();
  }

  /** An address that the system handed to the app. False: it isn't the answer to a sign-in that waits for it. */
  deliverSignInCallback(link: string): boolean {
    const [, receiver] = /^com\.quorvel\.tessan:\/\/([^/?#]*)/i.exec(link) ?? [];
    return receiver === "plandrel" && this.payments.deliverSignInCallback(link);
  }

  /** Signs out, and removes what was saved of Zoho. */
  disconnect(): void {
    this.payments.disconnect();
    if (this.payments.isConnected) return; // It says why.
    this.payments.reset();
    this.connection.isDemo = false;
    this.catalog.replaceItems([]);
    this.preferences.change({ organization: null, replacedOrganization: null });
  }

  /** Fictional records for whoever wants to look around. */
  useDemo(): void {
    this.connection.isDemo = true;
    this.payments.useDemo();
    this.catalog.useDemo();
    this.items.query = "B30";
    this.search.requestFocus();
  }

  shown(): void {
    this.panelVisible = true;
    if (this.payments.account.problem) this.payments.refreshAccount(); // The app may have started before the network.
    this.search.requestFocus();
  }

  hidden(): void {
    this.panelVisible = false;
    void this.payments.savePendingSignIn();
    this.notify();
  }

  private begin(): void {
    const { storage } = this.options;
    removeLegacyAssistantKey(storage);
    removeLegacyZohoConnection(storage);
    const { organization, region } = this.preferences.current;
    this.payments.configure(organization, region);
  }

  private preferencesChanged(before: Preferences): void {
    const { catalogAssembly, catalogCategory } = this.preferences.current;
    const hasOtherFilters = catalogAssembly !== before.catalogAssembly || catalogCategory !== before.catalogCategory;
    if (hasOtherFilters) this.items.updateResults();
    this.notify();
  }
}
