/*
 * Makes an electronic invoice in two steps: Erstelle has a creator chosen by country fill a tree
 * of items for a document, and Schreibe writes such a tree to an XML file. The keys in the tree
 * are neutral names, and two tables turn them into the tags of the format, one for UBL and one for
 * FatturaPA. Schreibe is not told the country: it picks the table by the items it finds in the
 * tree. Both steps append their errors to the caller's error object, while hints from the first go
 * to the active error handler.
 */
#include "host/ERechnung.h"

#include "lumo/einvoice/YERechnungDatenErstellerBasis.h"
#include "lumo/einvoice/YERechnungErstellerFactory.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YDataXmlWriter.h"

namespace {
// Keys have an underscore where the attribute has a colon: the prefix "cbc" gives the key
// "xmlns_cbc" and the name "xmlns:cbc". Both tables call this, so they share one set of prefixes.
void AddNamespaceTags(Y_StringKeyValueMap& tags) {
  for (const Y_LStringW& prefix : Y_String_Array{L"ds", L"xsi", L"ubl", L"cac", L"cbc", L"p"})
    tags[L"xmlns_" + prefix] = L"xmlns:" + prefix;
  // The loop cannot yield this one, as it is no xmlns declaration and has a capital letter inside.
  tags[L"xsi_schemalocation"] = L"xsi:schemaLocation";
}

// Several keys may lead to one tag: "invoice_number", "identifier" and "vat_type" all become
// cbc:ID. The table therefore works only from key to tag, and the position in the tree tells such
// elements apart.
class UblTags : public Y_XmlExportTags {
  void InitTags(Y_StringKeyValueMap& tags) const override {
    tags = {
        {L"currencyid", L"currencyID"},
        {L"unitcode", L"unitCode"},
        {L"invoice", L"ubl:Invoice"},
        {L"creditnote", L"ubl:CreditNote"},
        {L"customizationid", L"cbc:CustomizationID"},
        {L"invoice_number", L"cbc:ID"},
        {L"invoice_issue_date", L"cbc:IssueDate"},
        {L"invoice_type_code", L"cbc:InvoiceTypeCode"},
        {L"creditnote_type_code", L"cbc:CreditNoteTypeCode"},
        {L"invoice_note", L"cbc:Note"},
        {L"invoice_currency_code", L"cbc:DocumentCurrencyCode"},
        {L"vat_accounting_currency_code", L"cbc:TaxCurrencyCode"},
        {L"buyer_reference", L"cbc:BuyerReference"},
        {L"seller", L"cac:AccountingSupplierParty"},
        {L"buyer", L"cac:AccountingCustomerParty"},
        {L"party", L"cac:Party"},
        {L"partyidentification", L"cac:PartyIdentification"},
        {L"identifier", L"cbc:ID"},
        {L"partyname", L"cac:PartyName"},
        {L"tradingname", L"cbc:Name"},
        {L"postaladdress", L"cac:PostalAddress"},
        {L"streetname", L"cbc:StreetName"},
        {L"cityname", L"cbc:CityName"},
        {L"postalzone", L"cbc:PostalZone"},
        {L"country", L"cac:Country"},
        {L"seller_country_code", L"cbc:IdentificationCode"},
        {L"partytaxscheme", L"cac:PartyTaxScheme"},
        {L"vat_identifier", L"cbc:CompanyID"},
        {L"taxscheme", L"cac:TaxScheme"},
        {L"vat_type", L"cbc:ID"},
        {L"partylegalentity", L"cac:PartyLegalEntity"},
        {L"registrationname", L"cbc:RegistrationName"},
        {L"contact", L"cac:Contact"},
        {L"name", L"cbc:Name"},
        {L"telephone", L"cbc:Telephone"},
        {L"electronicmail", L"cbc:ElectronicMail"},
        {L"payment_instructions", L"cac:PaymentMeans"},
        {L"payment_means_type_code", L"cbc:PaymentMeansCode"},
        {L"credit_transfer", L"cac:PayeeFinancialAccount"},
        {L"payment_account_identifier", L"cbc:ID"},
        {L"payment_terms", L"cac:PaymentTerms"},
        {L"payment_term_due_date", L"cbc:PaymentDueDate"},
        {L"payment_term_note", L"cbc:Note"},
        {L"vat_breakdown", L"cac:TaxTotal"},
        {L"vat_category_tax_amount", L"cbc:TaxAmount"},
        {L"vat_category_subtotal", L"cac:TaxSubtotal"},
        {L"vat_category_taxable_amount", L"cbc:TaxableAmount"},
        {L"vat_category", L"cac:TaxCategory"},
        {L"vat_category_code", L"cbc:ID"},
        {L"vat_category_rate", L"cbc:Percent"},
        {L"vat_exemption_reason", L"cbc:TaxExemptionReason"},
        {L"document_totals", L"cac:LegalMonetaryTotal"},
        {L"sum_of_invoice_line_net_amount", L"cbc:LineExtensionAmount"},
        {L"invoice_total_amount_without_vat", L"cbc:TaxExclusiveAmount"},
        {L"invoice_total_amount_with_vat", L"cbc:TaxInclusiveAmount"},
        {L"paid_amount", L"cbc:PrepaidAmount"},
        {L"amount_due_for_payment", L"cbc:PayableAmount"},
        {L"invoice_line", L"cac:InvoiceLine"},
        {L"creditnote_line", L"cac:CreditNoteLine"},
        {L"invoice_line_identifier", L"cbc:ID"},
        {L"invoice_line_note", L"cbc:Note"},
        {L"invoiced_quantity", L"cbc:InvoicedQuantity"},
        {L"credited_quantity", L"cbc:CreditedQuantity"},
        {L"invoice_line_net_amount", L"cbc:LineExtensionAmount"},
        {L"invoice_item", L"cac:Item"},
        {L"item_description", L"cbc:Description"},
        {L"item_name", L"cbc:Name"},
        {L"invoice_line_vat_information", L"cac:ClassifiedTaxCategory"},
        {L"price_details", L"cac:Price"},
        {L"price_amount", L"cbc:PriceAmount"},
    };
    // Has to follow the assignment above, which replaces the whole map and would drop the prefixes
    // again.
    AddNamespaceTags(tags);
  }
};

class FatturaTags : public Y_XmlExportTags {  // the keys are the names in lower case
  void InitTags(Y_StringKeyValueMap& tags) const override {
    // The pieces are joined to one string and split at spaces, so each but the last must end with
    // one. Without it two names would merge into a single one that matches no key.
    constexpr Y_LStringW namen =
        L"FatturaElettronicaHeader DatiTrasmissione IdTrasmittente IdPaese IdCodice ProgressivoInvio "
        L"FormatoTrasmissione CodiceDestinatario ContattiTrasmittente Telefono Email PECDestinatario "
        L"CedentePrestatore DatiAnagrafici IdFiscaleIVA CodiceFiscale Anagrafica Denominazione "
        L"Nome Cognome CodEORI RegimeFiscale Sede Indirizzo "
        L"CAP Comune Nazione Contatti CessionarioCommittente FatturaElettronicaBody "
        L"DatiGenerali DatiGeneraliDocumento TipoDocumento Divisa Data Numero "
        L"ImportoTotaleDocumento Causale DatiBeniServizi DettaglioLinee NumeroLinea Descrizione "
        L"Quantita UnitaMisura PrezzoUnitario PrezzoTotale AliquotaIVA Natura "
        L"DatiRiepilogo ImponibileImporto Imposta EsigibilitaIVA RiferimentoNormativo DatiPagamento "
        L"CondizioniPagamento DettaglioPagamento ModalitaPagamento DataScadenzaPagamento ImportoPagamento "
        L"IstitutoFinanziario "
        L"IBAN CodicePagamento";
    // "CodiceFiscale" is entered under "codicefiscale", so the spelling in the list is exactly
    // what ends up in the file.
    for (const Y_LStringW& name : StringToTokenList(namen, L' ')) tags[name.ToLower()] = name;
    // The only name with a prefix, hence not in the list. Its key is the one that Erstelle gives
    // the root, which is itself written in this format.
    tags[L"erechnung"] = L"p:FatturaElettronica";
    AddNamespaceTags(tags);
  }
};
}  // namespace

// The caller owns the tree that is returned. It can go to Schreibe as it is.
std::unique_ptr<Y_ExchangeItemClass> ERechnung::Erstelle(IBeleg& beleg, IWorkSpace& workSpace, const Auftrag& auftrag,
                                                         Y_Error& error) {
  // Declared before the creator, which is given a reference to it, so that the tree is destroyed
  // last. The key must stay the same as in FatturaTags.
  auto root = std::make_unique<Y_ExchangeItemClass>(L"erechnung");
  const auto ersteller =
      Y_ERechnungErstellerFactory::CreateERechnungDatenErsteller(auftrag.land, *root, &workSpace, nullptr);
  if (!ersteller) return nullptr;
  if (!ersteller->DoWork(&beleg, auftrag.ansicht, Y_AtLangtextExportFormat::String(), Y_AtPictureExportFormat::Binaer(),
                         auftrag.settings)) {
    // Copied before the return, since the creator ends with this function and its messages with
    // it. The tree, perhaps half filled, is discarded too.
    error.AddTailError(ersteller->GetError());
    return nullptr;
  }
  // Reached only on success: hints do not make the result null and do not appear in the error
  // object.
  YGetActiveErrorHandler().HandleHints(ersteller->GetHint());
  return root;
}

// The Italian invoice is the root itself, the German one the only item below it.
bool ERechnung::Schreibe(const Y_ExchangeItemClass& root, const Y_FileName& datei, Y_Error& error) {
  // Static, so each table object is built once, at the first call, and serves all later ones.
  static const UblTags ubl;
  static const FatturaTags fattura;
  // The tag for attribute lists is taken from the creators' base class, so that the writer looks
  // for attributes under the same key.
  Y_GaebDataXmlWriter writer({}, Y_ERechnungDatenErstellerBasis::GetAttributListTag());
  // Null if the tree has neither item. With a credit note the first lookup finds nothing, the
  // second name is used, and ubl:CreditNote becomes the outermost element.
  const Y_ExchangeItem* const deutsche =
      root.GetItem(root.GetItem(L"invoice") ? Y_LStringW(L"invoice") : L"creditnote");
  bool ok = false;
  // Passes the item and not the root, so "erechnung", for which UblTags has no entry, stays out of
  // the file.
  if (deutsche) ok = writer.DoWork(datei, *deutsche, ubl);
  else if (root.GetItem(L"fatturaelettronicabody")) ok = writer.DoWork(datei, root, fattura);
  else error.AddTailError(L"Zu einem solchen Beleg gibt es keine E-Rechnung.");
  // Done whatever the outcome, so that the writer's messages reach the caller; success is told by
  // the return value alone.
  error.AddTailError(writer.GetError());
  return ok;
}
