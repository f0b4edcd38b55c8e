/*
 * Fills the master data servers with the records of an example company, from units and currencies
 * to the company itself. Save runs the steps in a chain that ends at the first failure; what was
 * stored until then is not taken back here. Records refer to each other by fixed ids, not by
 * pointers, so one may name another that is stored later. One order is binding: the schema for
 * position texts has to be stored before SavePosTextFormular, which reads it, adds a form and
 * saves it again.
 */
#include "Stammdaten.h"

#include "platform/appfw/YTextMarken.h"
#include "platform/core/YError.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YKalkSchema.h"
#include "platform/trade/YMWSTSystem.h"
#include "platform/trade/YPreisDBSchema.h"
#include "platform/trade/YRabattschema.h"
#include "platform/trade/YSkontoZahlung.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YZuAbschlag.h"

namespace {
// Everything but the id and the two names keeps the default of T; callers set the rest before they
// save.
template <class T>
T CreateSatz(const Y_ID& kid, const Y_LStringW& kurzBez, const Y_LStringW& langBez) {
  T satz;
  satz.SetKid(kid);
  satz.SetKurzBez(kurzBez);
  satz.SetLangBez(langBez);
  return satz;
}

// T is deduced both from the server and from the value, and the two must agree exactly. That is
// why SaveWaehrungen wraps its data in a Y_Waehrung before the call.
template <class T>
bool SaveWert(Y_StammdatenServer<Y_StammWert<T>>& server, const Y_ID& kid, const Y_LStringW& kurzBez,
              const Y_LStringW& langBez, const T& wert, Y_Error& error) {
  auto satz = CreateSatz<Y_StammWert<T>>(kid, kurzBez, langBez);
  satz.SetWert(wert);
  return server.Save(satz, error);
}

// All four forms get the same single mark. Each call reads the stored schema and saves it with one
// more form, so the calls build on each other.
bool SavePosTexte(Y_Error& error) {
  using Marken = Y_PositionsTextMarken;
  for (const Y_LStringW& key : {Marken::GetKeyForArtikelForm(), Marken::GetKeyForVermassungsArtikelForm(),
                                Marken::GetKeyForZubehoerForm(), Marken::GetKeyForSumZubehoerForm()})
    if (!Stammdaten::SavePosTextFormular(key, {L"POSTEXT_VKARTIKELLANGTEXT\\RTF"}, error)) return false;
  return true;
}

bool SaveEinheiten(Y_Error& error) {
  struct Zeile {
    Y_ID kid;
    Y_LStringW kurzBez, langBez, basis;
    int nkStellen;
    // One unit is zaehler / nenner of its base unit: 1500 mm are 1500 * 1 / 1000 = 1.5 m, and 2
    // hours are 2 * 60 / 1 = 120 minutes. The rows are filled by position with nenner first, so
    // the hour is written 1, 60. A row with an English name has to spell out both.
    int nenner = 1;
    int zaehler = 1;
    Y_LStringW englisch = {};  // empty: as in German
  };
  const Zeile zeilen[] = {
      {Stammdaten::Stueck, L"Stck", L"Stück", L"IENUM_BASISEINHEIT_STUECK", 0, 1, 1, L"pcs"},
      {Stammdaten::Meter, L"m", L"Meter", L"IENUM_BASISEINHEIT_METER", 3},
      {Stammdaten::Millimeter, L"mm", L"Millimeter", L"IENUM_BASISEINHEIT_METER", 0, 1000},
      {Stammdaten::Quadratmeter, L"m²", L"Quadratmeter", L"IENUM_BASISEINHEIT_QUADRATMETER", 2},
      {Stammdaten::Kubikmeter, L"m³", L"Kubikmeter", L"IENUM_BASISEINHEIT_KUBIKMETER", 3},
      {Stammdaten::Kilogramm, L"Kg", L"Kilogramm", L"IENUM_BASISEINHEIT_KILOGRAMM", 2},
      {Stammdaten::Minute, L"min", L"Minuten", L"IENUM_BASISEINHEIT_MINUTE", 2},
      {Stammdaten::Stunde, L"Std", L"Stunden", L"IENUM_BASISEINHEIT_MINUTE", 2, 1, 60, L"h"},
      {Stammdaten::UWert, L"W/m²K", L"Wärmedurchgang", L"IENUM_BASISEINHEIT_UWERT", 2},
  };
  // The first unit that cannot be saved ends the loop; those before it stay stored.
  for (const Zeile& zeile : zeilen) {
    auto einheit = CreateSatz<IEinheit>(zeile.kid, zeile.kurzBez, zeile.langBez);
    einheit.SetBasisEinheitKey(zeile.basis);
    einheit.SetNkStellen(zeile.nkStellen);
    einheit.SetNenner(zeile.nenner);
    einheit.SetZaehler(zeile.zaehler);
    Y_MultiLanguageRTFText text;
    text.SetText(L"en", zeile.englisch, NoError());
    einheit.SetText(text);
    if (!YGetEinheitenServer().Save(einheit, error)) return false;
  }
  return true;
}

bool SaveWaehrungen(Y_Error& error) {
  Y_WaehrungsDaten daten{.IsoCode = L"EUR", .Symbol = L"€", .Bezeichnung = L"Euro"};
  daten.DezimalTrenner = L',';
  daten.TausenderTrenner = L'.';
  if (!SaveWert(YGetWaehrungsServer(), Stammdaten::Euro, L"EUR", L"Euro", Y_Waehrung(daten), error)) return false;
  // Only the dollar gets a conversion value, and only the euro gets its own separators; each keeps
  // the default for the other.
  Y_Waehrung dollar({.IsoCode = L"USD", .Symbol = L"$", .Bezeichnung = L"US-Dollar"});
  dollar.SetUmrechnungswert(1.0837);
  return SaveWert(YGetWaehrungsServer(), Stammdaten::Dollar, L"USD", L"US-Dollar", dollar, error);
}

Y_KalkSchema CreateKalkSchema() {
  using Art = Y_AtKalkZuschlagArt;
  Y_KalkSchema schema;
  schema.SetKurzBez(L"STANDARD");
  schema.SetLangBez(L"Standardkalkulation");
  schema.SetMaterialGMKGesamt(5);
  // The assignment sets the whole list at once. A kind may occur more than once, as MaterialGMK
  // does for wood and for glass, so the kind alone does not identify a row.
  schema.GetKalkZuschlagIterator() = {
      {Art::MaterialGMK(), L"MGK_HOLZ", 3},
      {Art::MaterialGMK(), L"MGK_GLAS", 1.5},
      {Art::HerstellKosten(), L"Arbeitsvorbereitung", 10},
      {Art::SelbstKosten(), L"Verwaltung", 12},
      {Art::SelbstKosten(), L"Vertrieb", 8},
      {Art::VerkaufsPreis(), L"Provision", 3},
      {Art::VerkaufsPreis(), L"Skonto", 2},
  };
  // Names the cost centre by its id only; the record itself is stored later, by SaveBetrieb.
  schema.GetFertZuschlagIterator().AddTail(Y_FertZuschlag(Stammdaten::Zuschnitt, 150));
  schema.SetFixAnteilMGK(50);
  schema.SetFixAnteilFGK(80);
  schema.SetFixAnteilHSK(100);
  return schema;
}

// A mark in brackets is filled in when a document is printed.
void SetFormular(Y_MultiLanguageRTFText& text, const Y_LStringW& sprache, Y_LStringW formular) {
  // Backslashes have to be doubled first. The next two steps insert RTF control words with single
  // backslashes, which would otherwise be doubled as well and become plain text. "[NETTO_TAGE]"
  // becomes a MERGEFIELD field with that name and an empty result. Every bracket is taken as part
  // of a mark, so a text cannot contain one of its own.
  formular.Replace(L"\\", L"\\\\");
  formular.Replace(L"[", L"{\\field{\\*\\fldinst MERGEFIELD ");
  formular.Replace(L"]", L"}{\\fldrslt}}");
  IRTFStream stream;
  stream.SetRTFString(NoError(), L"{\\rtf1 " + formular + L"}");
  text.SetText(sprache, stream, NoError());
}

Y_SkontoZahlung CreateZahlungsBedingung() {
  Y_SkontoZahlung zahlung;
  // 2 % within 14 days, otherwise net within 30. The record's names in SaveSchemata, "14/2" and
  // "14 Tage 2 %, 30 Tage netto", repeat these numbers and have to change with them.
  zahlung.GetSkontoEintrage().AddTail(Y_Skontoeintrag(Y_Prozent(2.0), 14));
  zahlung.SetNettoTage(30);
  zahlung.SetZahlungsReferenzErmittlungsArt(Y_AtZahlungsReferenzErmittlung::Eingabe());
  // Has to be a reference: SetFormular writes through it into zahlung, while changes to a copy
  // would be lost.
  Y_MultiLanguageRTFText& angebot = zahlung.GetText_Angebot_Auftrag_KeyMarkenForChange();  // the invoice has the dates
  SetFormular(angebot, L"de", L"[SKONTO_1_TAGE] Tage [SKONTO_1_PROZENT] % Skonto, [NETTO_TAGE] Tage netto");
  SetFormular(angebot, L"en", L"[SKONTO_1_PROZENT] % discount within [SKONTO_1_TAGE] days, net within [NETTO_TAGE]");
  Y_MultiLanguageRTFText& rechnung = zahlung.GetText_Rechnung_KeyMarkenForChange();
  SetFormular(rechnung, L"de",
              L"Zahlbar bis [NETTO_DATUM], mit [SKONTO_1_PROZENT] % Skonto bis [SKONTO_1_DATUM]: "
              L"[SKONTO_1_ZAHLBETRAG]");
  SetFormular(rechnung, L"en",
              L"Payable by [NETTO_DATUM], with [SKONTO_1_PROZENT] % discount by [SKONTO_1_DATUM]: "
              L"[SKONTO_1_ZAHLBETRAG]");
  return zahlung;
}

bool SaveSchemata(Y_Error& error) {
  Y_Rabattschema rabatte;
  rabatte.SetRabattSchemaName(L"HANDEL");
  rabatte.SetRabattSchemaBezeich(L"Händlerrabatte");
  // Discounts are negative here: -10 for the group, -15 for the single article. SaveZuAbschlag
  // does it the other way, with a positive value and a flag.
  rabatte.AddEintrag(Y_Rabatteintrag::FuerRabattGruppe(Stammdaten::RabattGruppe, L"BESCHLAG", -10));
  rabatte.AddEintrag(Y_Rabatteintrag::FuerArtikel(Stammdaten::RabattArtikel, L"GRIFF", -15));
  Y_PreisDBSchema deckungsBeitrag;
  // Variable costs, fixed costs and profit add up to 100: 60 + 30 + 10. Whoever changes one has to
  // adjust another.
  deckungsBeitrag.SetVarKostenSatz(60);
  deckungsBeitrag.SetFixKostenSatz(30);
  deckungsBeitrag.SetGewinnSatz(10);
  // The names are given to the record as well as to the value inside it. Partner.cpp sends the
  // short name of the record, so the two should stay the same.
  return SaveWert(YGetKalkSchemaServer(), Stammdaten::KalkSchema, L"STANDARD", L"Standardkalkulation",
                  CreateKalkSchema(), error) &&
         SaveWert(YGetRabattSchemaServer(), Stammdaten::RabattSchema, L"HANDEL", L"Händlerrabatte", rabatte, error) &&
         SaveWert(YGetPreisDBSchemaServer(), Stammdaten::PreisDBSchema, L"STANDARD", L"Deckungsbeitrag",
                  deckungsBeitrag, error) &&
         SaveWert(YGetSkontoZahlungServer(), Stammdaten::Zahlung, L"14/2", L"14 Tage 2 %, 30 Tage netto",
                  CreateZahlungsBedingung(), error);
}

// The value is positive; abschlag says whether it is taken off or added, prozent whether it is a
// percentage or an amount. The customer discount (true, true, 5) takes off 5 %, the installation
// (false, false, 250) adds a fixed 250. All such records are open to cash discount and bear VAT at
// 19 %.
template <class T>
bool SaveZuAbschlag(Y_StammdatenServer<T>& server, const Y_ID& kid, const Y_LStringW& kurzBez,
                    const Y_LStringW& langBez, const Y_LStringW& englisch, bool abschlag, bool prozent, double wert,
                    Y_Error& error) {
  T satz = CreateSatz<T>(kid, kurzBez, langBez);
  Y_MultiLanguageRTFText druckText;
  druckText.SetText(L"de", langBez, NoError());
  druckText.SetText(L"en", englisch, NoError());
  satz.SetDruckText(druckText);
  satz.SetAbschlag(abschlag);
  satz.SetProzentWert(prozent);
  satz.SetValue(wert);
  satz.SetSkontoFaehig(true);
  satz.SetMwstId(Stammdaten::Mwst19);
  return server.Save(satz, error);
}

// Records that are a name and no more.
template <class T>
bool SaveNamen(Y_StammdatenServer<T>& server, Y_Error& error,
               std::initializer_list<std::pair<Y_ID, Y_LStringW>> namen) {
  // Stops at the first name that cannot be saved; an empty list counts as success. The one name
  // serves as short and as long name.
  return std::all_of(namen.begin(), namen.end(), [&](const auto& name) {
    return server.Save(CreateSatz<T>(name.first, name.second, name.second), error);
  });
}

bool SaveBetrieb(Y_Error& error) {
  using namespace Stammdaten;
  // Built ahead of the chain because it needs a setting beyond its names; it is saved in its turn
  // below.
  auto montage = CreateSatz<IKostenStelle>(Montagetrupp, L"MONT", L"Montage");
  montage.SetMontageArt(Y_AtMontageArt::Eigenmontage());
  // The position text schema has to be stored before SavePosTexte runs, which fails without it.
  // The && keeps that order and skips the forms when saving the schema has failed.
  return YGetKostenStellenServer().Save(CreateSatz<IKostenStelle>(Zuschnitt, L"ZUS", L"Zuschnitt"), error) &&
         YGetKostenStellenServer().Save(montage, error) &&
         SaveNamen(YGetWarenGruppenServer(), error,
                   {{Fenster, L"Fenster"}, {Tueren, L"Türen"}, {Zubehoer, L"Zubehör"}}) &&
         SaveNamen(YGetRabattGruppenServer(), error, {{RabattGruppe, L"BESCHLAG"}}) &&
         SaveNamen(YGetErloesKontenServer(), error, {{ErloesInland, L"8400"}}) &&
         SaveNamen(YGetFIBUKostenStelleServer(), error, {{Verwaltung, L"100"}}) &&
         SaveNamen(YGetVertriebsGebietServer(), error, {{Sueden, L"Süd"}}) &&
         SaveNamen(YGetNummernkreisServer(), error, {{Rechnungen, L"Rechnungen"}, {Angebote, L"Angebote"}}) &&
         SaveNamen(YGetDatengeberServer(), error, {{Datengeber, L"Konfigurator"}}) &&
         SaveNamen(YGetStdPosTextSchemaServer(), error, {{PosTexte, L"Positionstexte"}}) && SavePosTexte(error) &&
         SaveNamen(YGetStdBelegTextSchemaServer(), error, {{BelegTexte, L"Belegtexte"}});
}

// Each row is id, ISO code, name. For a language the code is also the key of its texts: "de" and
// "en" here have to match the ones given to SetText in this file, and Partner.cpp takes its key
// from the stored record.
template <class T>
bool SaveIsoCodes(Y_StammdatenServer<T>& server, Y_Error& error,
                  std::initializer_list<std::tuple<Y_ID, Y_LStringW, Y_LStringW>> zeilen) {
  return std::all_of(zeilen.begin(), zeilen.end(), [&](const auto& zeile) {
    const auto& [kid, isoCode, name] = zeile;
    auto satz = CreateSatz<T>(kid, name, name);
    satz.SetIsoCode(isoCode);
    return server.Save(satz, error);
  });
}

bool SaveRegion(Y_Error& error) {
  using namespace Stammdaten;
  auto region = CreateSatz<IRegionalschema>(Inland, L"INLAND", L"Kunden im Inland");
  region.SetStdWaehrungId(Euro);
  region.SetSpracheId(Deutsch);
  region.SetLandId(Deutschland);
  region.SetErloesKontoId(ErloesInland);
  region.SetFIBUKostenStelleId(Verwaltung);
  Y_MWSTSystem mwstSystem = CreateMWSTSystem();
  // CreateMWSTSystem does not tie its table to a region, so this is done here, before the region
  // receives it.
  mwstSystem.SetRegionalSchemaID(Inland);
  region.SetMWSTSystem(mwstSystem);
  // The same separators as for the euro in SaveWaehrungen: an amount reads 1.234,50.
  region.SetDecimalSeparator(L',');
  region.SetThousandSeparator(L'.');
  region.SetDateFormat(L"dd.MM.yyyy");
  region.SetTimeFormat(L"HH:mm");
  // Countries and languages go first, so that the region is stored only when the records it names
  // are there. Its currency and accounts were stored by the earlier steps of Save.
  return SaveIsoCodes(YGetLandServer(), error,
                      {{Deutschland, L"DE", L"Deutschland"}, {Oesterreich, L"AT", L"Österreich"}}) &&
         SaveIsoCodes(YGetSpracheServer(), error, {{Deutsch, L"de", L"Deutsch"}, {Englisch, L"en", L"Englisch"}}) &&
         YGetRegionalschemaServer().Save(region, error);
}

bool SaveMandant(Y_Error& error) {
  using namespace Stammdaten;
  Y_Anschrift anschrift;
  anschrift.SetName(L"Fensterbau Beispiel GmbH");
  anschrift.SetStrasse(L"Werkstraße 7");
  anschrift.SetPlzStrasse(L"70173");
  anschrift.SetOrt(L"Stuttgart");
  anschrift.SetLand(Deutschland);
  Y_BankVerbindung bank;
  bank.SetBezeichnung(L"Musterbank");
  bank.SetKontoNummer(L"DE02100100100006820101");
  bank.SetBic(L"PBNKDEFF");
  auto mandant = CreateSatz<IMandant>(Mandant, L"FB", L"Fensterbau Beispiel");
  // Taken from the address, so that the company has one name in both places.
  mandant.SetName(anschrift.GetName());
  mandant.SetAnschrift(anschrift);
  Y_ItKontaktListe kontakte;
  kontakte.AddTail(Y_ItKontakt(Y_AtVerbindungsArt::Phone(), L"+49 711 123456"));
  kontakte.AddTail(Y_ItKontakt(Y_AtVerbindungsArt::EMail(), L"rechnung@fensterbau.example"));
  mandant.SetItKontakte(kontakte);
  mandant.SetUmstId(L"DE123456789");
  mandant.SetBankVerbindungen({bank});
  mandant.SetRegionalschemaId(Inland);
  mandant.SetArbeitsWochenTage(L"12345");
  // Makes the line in both languages: "Teilrechnung" becomes "Teilrechnung", the number, "vom" and
  // the date. The backslash before DATUM belongs to the mark; it survives in the RTF because
  // SetFormular doubles it.
  const auto abzug = [](const Y_LStringW& deutsch, const Y_LStringW& englisch) {
    Y_MultiLanguageRTFText text;
    SetFormular(text, L"de", deutsch + L" [BELEG_NUMMER] vom [BELEG_NP_BELEGDATUM\\DATUM]");
    SetFormular(text, L"en", englisch + L" [BELEG_NUMMER] of [BELEG_NP_BELEGDATUM\\DATUM]");
    return text;
  };
  mandant.SetTextAbschlagsZahlung(abzug(L"Abschlagszahlung", L"Down payment"));
  mandant.SetTextTeilRechnung(abzug(L"Teilrechnung", L"Partial invoice"));
  return YGetMandantenServer().Save(mandant, error);
}
}  // namespace

// The region comes after the currencies and accounts it names, the company after its region, and
// the surcharges after the VAT key they use. A new step belongs behind the records it refers to.
bool Stammdaten::Save(Y_Error& error) {
  return SaveEinheiten(error) && SaveWaehrungen(error) && SaveSchemata(error) && SaveBetrieb(error) &&
         SaveRegion(error) && SaveMandant(error) &&
         YGetMWSTKeySystemServer().Save(CreateSatz<IMWSTKey>(Mwst19, L"19", L"Regelsteuersatz"), error) &&
         YGetMWSTKeySystemServer().Save(CreateSatz<IMWSTKey>(Mwst7, L"7", L"Ermäßigter Steuersatz"), error) &&
         SaveZuAbschlag(YGetKundenRabattServer(), KundenRabatt, L"STAMM", L"Stammkundenrabatt",
                        L"Regular customer discount", true, true, 5, error) &&
         SaveZuAbschlag(YGetZuAbschlagServer(), Montage, L"MONTAGE", L"Montage", L"Installation", false, false, 250,
                        error) &&
         SaveZuAbschlag(YGetLieferartServer(), Spedition, L"SPED", L"Spedition", L"Carriage", false, false, 80, error);
}

// The entries carry the same ids as the VAT keys that Save stores, and these link the two. A
// further rate needs a row here and a key there.
Y_MWSTSystem Stammdaten::CreateMWSTSystem() {
  struct Zeile {
    Y_ID kid;
    Y_LStringW kurzBez, langBez, deutsch, englisch;
    double prozent;
  };
  // Each rate stands in its row as short name, in both printed texts and as a number. Only the
  // number is set as the percentage, so all have to be changed together.
  const Zeile zeilen[] = {{Mwst19, L"19", L"Regelsteuersatz", L"zzgl. 19 % MwSt.", L"plus 19 % VAT", 19},
                          {Mwst7, L"7", L"Ermäßigter Steuersatz", L"zzgl. 7 % MwSt.", L"plus 7 % VAT", 7}};
  Y_MWSTSystem system;
  for (const Zeile& zeile : zeilen) {
    Y_MWSTTabellenEntry entry;
    entry.SetMWSTKeyID(zeile.kid);
    entry.SetKurzBez(zeile.kurzBez);
    entry.SetLangBez(zeile.langBez);
    entry.SetProzent(zeile.prozent);
    Y_MultiLanguageRTFText druckText;
    druckText.SetText(L"de", zeile.deutsch, NoError());
    druckText.SetText(L"en", zeile.englisch, NoError());
    entry.SetDruckText(druckText);
    system.GetIterator().AddEntry(entry);
  }
  // Both defaults have to be ids of entries in the table above.
  system.SetDefaultMWSTKeyID(Mwst19);
  system.SetDefaultMWSTKey2ID(Mwst7);
  return system;
}

// Adds one form to the stored schema for position texts, or replaces the one under the same key;
// each mark gets a paragraph of its own. Without marks the form is an empty RTF text.
bool Stammdaten::SavePosTextFormular(const Y_LStringW& key, const Y_String_Array& marken, Y_Error& error) {
  Y_LStringW rtf = L"{\\rtf1 ";
  // A copy on purpose: the backslashes are doubled in it, and the caller's list stays as it is.
  for (Y_LStringW marke : marken) {
    // Has to come before the doubling: a first mark with a backslash would no longer equal front()
    // after it, and the text would start with an empty paragraph.
    if (marke != marken.front()) rtf += L"\\par ";
    marke.Replace(L"\\", L"\\\\");
    rtf += L"{\\field{\\*\\fldinst MERGEFIELD " + marke + L"}{\\fldrslt}}";
  }
  IRTFStream text;
  const Y_ArchiveRef formular = std::make_unique<Y_Archive>();
  const IPosTextSchema* alt = YGetStdPosTextSchemaServer().GetEntry(PosTexte);
  // The schema is touched only when it exists and the text could be read as RTF and archived. The
  // brace added here closes the one that opened the document.
  if (!alt || !text.SetRTFString(error, rtf + L"}") || !text.StoreToArchive(*formular, error)) return false;
  // The stored entry is const, so a copy is changed and saved in its place. The container is a
  // copy, too, and has to be handed back with SetFormulare; the forms under other keys stay in it.
  IPosTextSchema schema = *alt;
  Y_ArchiveContainer formulare = schema.GetFormulare();
  formulare.SetArchive(key, formular);
  schema.SetFormulare(formulare);
  return YGetStdPosTextSchemaServer().Save(schema, error);
}
