/*
 * Declares, field by field, which values a record must hold to count as one of the Books types,
 * such as a tax, a location or a newly created estimate. The type argument ties a field list to
 * its type in booksRecords. Taxes, exemptions and locations share the fields of CHOICE, while
 * price lists and customers list their own.
 */
import { isDecimal, isFlag, isText, orMissing, orNull, recordOf, type Shape } from "../../values/shape";
import { isRecordID } from "../../zoho/identifiers";
import type {
  BooksLocation,
  BooksPriceList,
  BooksQuoteCustomer,
  BooksTax,
  BooksTaxExemption,
  CreatedEstimate,
} from "./booksRecords";

const CHOICE = { id: isText, expectedBooksID: orNull(isText) };

export const isBooksTax = recordOf<BooksTax>({
  ...CHOICE,
  name: isText,
  percentage: orNull(isDecimal),
  type: isText,
  status: isText,
  taxAuthorityID: orNull(isText),
});

export const isBooksTaxExemption = recordOf<BooksTaxExemption>({
  ...CHOICE,
  code: isText,
  description: isText,
  type: isText,
});

export const isBooksLocation = recordOf<BooksLocation>({
  ...CHOICE,
  name: isText,
  status: isText,
  type: isText,
  isPrimary: orNull(isFlag),
});

export const isBooksPriceList = recordOf<BooksPriceList>({
  id: isText,
  name: isText,
  currencyCode: orNull(isText),
  isActive: isFlag,
  isSales: isFlag,
});

export const isBooksQuoteCustomer = recordOf<BooksQuoteCustomer>({
  id: isText,
  name: isText,
  company: isText,
  status: isText,
  currencyCode: orNull(isText),
  isTaxable: orNull(isFlag),
  taxID: orNull(isText),
  taxExemptionID: orNull(isText),
  taxAuthorityID: orNull(isText),
});

const isDraftStatus: Shape<string> = value => value === "draft";

export const isCreatedEstimate = recordOf<CreatedEstimate>({
  id: isRecordID,
  number: isText,
  status: isDraftStatus,
  crmDealID: orNull(isText),
  total: orMissing(orNull(isDecimal)),
  // Passes only undefined, so an estimate with `isLoaded: true`, as withMatchInBooks builds it,
  // isn't taken for a newly created one.
  isLoaded: value => value === undefined,
});
