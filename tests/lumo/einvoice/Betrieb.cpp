/*
 * Sets up a company, its customer and their documents, turns a document into the tree of an
 * electronic invoice, and reads that tree as short texts. The constructor prepares addresses, VAT
 * keys and service answers; Beginne and the methods for down payments, partial and final invoices
 * then build on each other through the order. Erstelle recalculates a document, creates its tree,
 * holds the tree's sums against the document and writes the XML, while Fehler only asks why there
 * is no tree. Both go through CreateBaum, which reads the public settings afresh on each call.
 */
#include "Betrieb.h"

#include "host/Artikel.h"
#include "host/ERechnung.h"
#include "lumo/deductions/YAbzPosEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/postab/YPosTabEntryDaten.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YGeldServer.h"
#include "support/Buchpruefung.h"
#include "support/TempFolder.h"

namespace {
constexpr Y_ID s_italien{703};

// Walks the tree depth first. An empty name matches the items that hold a value, any other name
// the items so called. A hit ends the descent there, so an item of the same name inside a hit is
// not reported a second time.
void Suche(const Y_ExchangeItem& item, const Y_LStringW& name,
           const std::function<void(const Y_ExchangeItem&)>& gefunden) {
  if (name.IsEmpty() ? item.GetExchangeValue() != nullptr : item.Equals(name)) return gefunden(item);
  if (const Y_ExchangeNode* node = item.GetExchangeNode())
    for (const auto& kind : *node) Suche(*kind, name, gefunden);
}

// Joins the values below an item with single blanks, in the order of the tree. The currency
// attribute is left out, so that an amount reads "200.00" in both formats and can be parsed as a
// number.
void AddWerte(const Y_ExchangeItem& item, std::string& text) {
  Suche(item, {}, [&](const Y_ExchangeItem& wert) {
    if (!wert.Equals(L"currencyid"))
      text += (text.empty() ? "" : " ") + wert.GetExchangeValue()->GetStringValue().ToUtf8();
  });
}

// Of texts such as "19.00 200.00", the amounts for each rate; none of zero
std::map<double, Y_Currency> JeSatz(const Texte& texte) {
  // The first number is the rate: of "19.00 200.00" stod reads 19 and stops at the blank, and the
  // rest " 200.00" gives the amount. Amounts of the same rate are added up, so several lines can
  // be compared with one summary entry.
  std::map<double, Y_Currency> summen;
  for (const std::string& text : texte)
    summen[std::stod(text)] += Y_Currency::FromDouble(std::stod(text.substr(text.find(' '))));
  // A rate whose amounts cancel out or are zero would otherwise make two maps unequal when only
  // one side lists it.
  std::erase_if(summen, [](const auto& summe) { return summe.second.IsZero(); });
  return summen;
}

Y_Anschrift CreateAnschrift(const Y_LStringW& name, const Y_LStringW& plz, const Y_LStringW& ort, const Y_ID& land) {
  Y_Anschrift anschrift;
  anschrift.SetName(name);
  anschrift.SetStrasse(L"Am Markt 1");
  anschrift.SetPlzStrasse(plz);
  anschrift.SetOrt(ort);
  anschrift.SetLand(land);
  return anschrift;
}

// A key has to be in two places: in the server of keys and, with its rate, in the table of the
// settings. Both are checked first, because SetMwstArt runs again on settings that already have
// the keys. The new entry starts as a copy of the first one in the table, which therefore must not
// be empty.
void AddMwstKey(Y_MwstSettings& settings, const Y_ID& kid, const Y_LStringW& kurzBez, double prozent) {
  IMWSTKey key;
  key.SetKid(kid);
  key.SetKurzBez(kurzBez);
  if (!YGetMWSTKeySystemServer().GetEntry(kid)) YGetMWSTKeySystemServer().Save(key, NoError());
  if (settings.SupportsMwstKey(kid)) return;
  Y_MWSTTabellenEntry entry = settings.GetConstMwstIterator().front();
  entry.SetMWSTKeyID(kid);
  entry.SetKurzBez(kurzBez);
  entry.SetProzent(prozent);
  settings.GetMwstIterator().AddEntry(entry);
}
}  // namespace

// ---- Reading an invoice

Texte Rechnung::Alle(const Y_LStringW& name, const Y_String_Array& keys) const {
  // Gives one text for each item found, even if it is empty. The values stand in the order of the
  // keys and not of the tree, and a key that the item lacks leaves no gap: a line without a unit
  // simply has one word less.
  Texte texte;
  Suche(*m_root, name, [&](const Y_ExchangeItem& item) {
    std::string& text = texte.emplace_back();
    if (keys.IsEmpty()) AddWerte(item, text);
    for (const Y_LStringW& key : keys) Suche(item, key, [&](const Y_ExchangeItem& wert) { AddWerte(wert, text); });
  });
  return texte;
}

std::string Rechnung::Wert(const Y_LStringW& name) const {
  // Without any such item the result is an empty string, which the tests use to show that a value
  // was left out.
  std::string alle;
  for (const std::string& text : Alle(name)) alle += (alle.empty() ? "" : " | ") + text;
  return alle;
}

Texte Rechnung::Zeilen() const {
  // The format is told from the tree itself: only the Italian one has this body. In the other, the
  // root item tells an invoice from a credit note, whose lines and quantities have names of their
  // own.
  if (m_root->GetItem(L"fatturaelettronicabody"))
    return Alle(L"dettagliolinee", {L"numerolinea", L"quantita", L"unitamisura", L"prezzounitario", L"prezzototale",
                                    L"aliquotaiva", L"natura"});
  return Alle(m_root->GetItem(L"invoice") ? Y_LStringW(L"invoice_line") : L"creditnote_line",
              {L"invoice_line_identifier", L"invoiced_quantity", L"credited_quantity", L"price_amount",
               L"invoice_line_net_amount", L"vat_category_code", L"vat_category_rate"});
}

Texte Rechnung::Steuern() const {
  if (m_root->GetItem(L"fatturaelettronicabody"))
    return Alle(L"datiriepilogo", {L"aliquotaiva", L"natura", L"imponibileimporto", L"imposta"});
  return Alle(L"vat_category_subtotal",
              {L"vat_category_code", L"vat_category_rate", L"vat_category_taxable_amount", L"vat_category_tax_amount"});
}

// ---- The company and its documents

Betrieb::Betrieb(Land land, const Y_ID& regionalschemaDesKunden) : TestUebernahme(regionalschemaDesKunden), land(land) {
  Verlange(YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError()), "the texts");
  // These answers read the members at the time of the call. A test can therefore change merkmale
  // or umstId after construction, and the next invoice sees the new value.
  SetAntwort(L"partysvc", L"$GpMerkmaleForLumo",
             [this](const auto&, auto& answer) { merkmale.ToExchangeItem(&answer); });
  SetAntwort(L"partysvc", L"$trv_fill_objinfo", [this](const auto&, auto& answer) {
    Y_QuendObjInfo partner(Kunde);
    partner.SetNr(L"K-100");
    partner.AddAdditionalData(std::make_unique<Y_ExchangeValue>(L"umstid", umstId));
    partner.ToExchangeItem(&answer);
  });
  SetMwstArt(Y_AtMWSTBerechnungsArt::ViaMandant());
  italienisch.SetKundenAnsicht(true);
  anschrift = CreateAnschrift(L"Berger Bau", L"89073", L"Ulm", Stammdaten::Deutschland);
  umstId = L"DE811111111";
  if (land == Deutschland) return;

  // The addresses below name their country by this id alone; the code IT that the invoices show
  // stands in this entry.
  ILand italien;
  italien.SetKid(s_italien);
  italien.SetKurzBez(L"Italien");
  italien.SetIsoCode(L"IT");
  Verlange(YGetLandServer().Save(italien, NoError()), "a country");
  anschrift = CreateAnschrift(L"Rossi Costruzioni", L"I-38122", L"Trento", s_italien);
  umstId = L"IT09876543210";
  AendereMandant([](IMandant& mandant) {
    mandant.SetAnschrift(CreateAnschrift(mandant.GetName(), L"39100", L"Bozen", s_italien));
    mandant.SetUmstId(L"IT01234567890");
  });
}

void Betrieb::AendereMandant(const std::function<void(IMandant&)>& aendere) {
  // Works on a copy and saves it as a whole, so a test can also put back a company that it kept
  // earlier.
  IMandant mandant = *YGetMandantenServer().GetMandant();
  aendere(mandant);
  Verlange(YGetMandantenServer().Save(mandant, NoError()), "changing the company");
}

void Betrieb::SetMwstArt(const Y_AtMWSTBerechnungsArt& art) {
  // The settings are those of the vorgang, from which new documents take theirs; a document that
  // exists already keeps its own and needs ChangeMwstSettingsTo.
  Y_MwstSettings settings = vorgang->GetMwstSettings();
  AddMwstKey(settings, Montage19, L"19 M", 19);
  AddMwstKey(settings, Steuerfrei, L"N3.2 EU", 0);
  settings.SetMwstBerechnungsArt(art);
  settings.SetParagraph13MWSTKeyID(Mwst19);
  vorgang->SetMwstSettings(settings);
}

void Betrieb::Richte(IBeleg& beleg) {
  beleg.SetAnschrift(anschrift);
  beleg.GetPositionsDaten()->SetPosNrInkrMode(InkrErsteEbene);
  Verlange(beleg.ChangeBelegDatumTo(Y_Date(2026, 3, 5)), "the date");
  // A document that can't choose its kind of discount takes the conditions of the document it
  // refers to. A down payment does neither, as it has amounts of its own.
  if (beleg.SupportsKdRabBerechnungChange())
    Verlange(beleg.ChangeKdRabBerechnungsArtTo(Y_AtKdRabBerechnungsArt::QuendKundenRabatt(), nullptr),
             "the kind of discount");
  else if (!beleg.IsAbschlagsZahlung())
    Verlange(beleg.UebernehmeKonditionAusVorgBeleg(beleg.GetReferenzBeleg()), "the conditions");
}

// Claims a net amount for each VAT key. An empty list is allowed and gives a down payment that
// claims nothing itself. Unlike Beginne, NeuerAbschlag leaves the document without address and
// date, hence the call of Richte.
Y_AbschlagsZahlung& Betrieb::Abschlag(IBeleg& auftrag, std::initializer_list<std::pair<Y_ID, double>> netto) {
  Y_AbschlagsZahlung& abschlag = NeuerAbschlag(auftrag);
  Richte(abschlag);
  for (const auto& [key, betrag] : netto) Fordere(abschlag, key, betrag);
  return abschlag;
}

Y_AbschlagsZahlung& Betrieb::AbschlagNachPositionen(IBeleg& auftrag, double anteil) {
  auto& abschlag = Beginne<Y_AbschlagsZahlung>(&auftrag);
  // The mode has to be set before positions are taken over. Each position is taken with its full
  // quantity, and the share then goes to its row: 50 of a position of 1000.00 claims 500.00. The
  // sums of the rows are updated before the document, which builds on them.
  abschlag.SetPosMode(true);
  for (IPositionEntry* position : *auftrag.GetPositionsDaten())
    if (!position->GetUebergebbareStk().IsEmpty()) Nimm(abschlag, *position, position->GetStueck());
  for (IAbzTabEntry* zeile : *abschlag.GetAbschlagsZahlungsDaten())
    if (zeile->IsAbzPosEntry()) Verlange(zeile->GetAbzPosEntry()->SetAbrechnungsAnteil(anteil), "a share");
  Verlange(abschlag.GetAbschlagsZahlungsDaten()->AktualisiereSummen() && abschlag.AktualisiereAlles(),
           "a down payment");
  return abschlag;
}

Y_TeilRechnung& Betrieb::Teilrechnung(IBeleg& auftrag) {
  auto& rechnung = Beginne<Y_TeilRechnung>(&auftrag);
  // The first partial invoice follows the order itself and starts empty. A later one repeats the
  // positions of the one before and deducts its sum, so that the caller adds only what is new.
  if (IBeleg* vorige = rechnung.GetVorgaengerBeleg(); vorige->IsTeilRechnung()) {
    NimmAlles(rechnung, *vorige);
    Verlange(rechnung.UebernehmeTeilRechnungsSummeAusVorgBeleg(vorige), "deducting a partial invoice");
  }
  return rechnung;
}

// Takes the positions of the last document first, then what the order still has to deliver, and
// only then deducts what was billed. With 2 of 3 pieces billed in a partial invoice it lists all 3
// and deducts 200.00 of 300.00. The kind of the last document decides which of the two deductions
// applies.
Y_SchlussRechnung& Betrieb::Schlussrechnung(IBeleg& auftrag) {
  auto& rechnung = Beginne<Y_SchlussRechnung>(&auftrag);
  IBeleg& vorige = *rechnung.GetVorgaengerBeleg();
  NimmAlles(rechnung, vorige);
  if (auftrag.GetUebergebbarePosStkZahl() > 0) NimmAlles(rechnung, auftrag);
  Verlange(vorige.IsTeilRechnung() ? rechnung.UebernehmeTeilRechnungsSummeAusVorgBeleg(&vorige)
                                   : rechnung.UebernehmeAbschlagZahlungsSummenAusVorgBeleg(&vorige),
           "deducting what was billed");
  return rechnung;
}

IPositionEntry& Betrieb::AddFlaeche(IBeleg& beleg, int stueck, double quadratmeter, double preis, const Y_ID& mwstKey) {
  auto neu = Y_PosTabEntryFactory::CreatePositionByClassName(beleg.GetPositionsDaten(), L"Y_FreeArtikelEntry");
  // The reference stays valid after the move below, since only the ownership goes to the list and
  // the entry stays where it is.
  IPositionEntry& position = *neu;
  const auto daten = Artikel::CreateDaten(Artikel::Sonderteil);
  daten->SetItem(L"kid_einheit", Stammdaten::Quadratmeter);
  Y_ErrorLog log;
  bool changed = false;
  Verlange(position.SetPosTabEntryData(*daten, log) &&
               position.GetDaten().m_artikelPreis.ChangeVerkaufsPreisTo(Mandant, Betrag(preis), changed) &&
               beleg.GetPositionsDaten()->AddTail(std::move(neu)),
           "an area");
  position.SetStueck(stueck);
  // Key and quantity are set when the position is already in the list, so Aktualisiere has to
  // follow, or the totals would still be those of the bare entry.
  position.SetMwst(mwstKey);
  position.CreateMengenBearbeiter(true)->SetGesamtMenge(quadratmeter);
  Aktualisiere(position);
  return position;
}

IZubehoerEntry& Betrieb::AddZubehoer(IPositionEntry& position, const Y_ID& artikel, bool ausgewiesen,
                                     const Y_ID& mwstKey) {
  auto neu = Y_PosTabEntryFactory::CreateZubehoerEntry(&position);
  IZubehoerEntry& zubehoer = *neu;
  Y_ErrorLog log;
  Verlange(zubehoer.SetPosTabEntryData(*Artikel::CreateDaten(artikel), log) && position.AppendZubehoer(std::move(neu)),
           "an accessory");
  zubehoer.SetPreisDarstellung(
      (ausgewiesen ? Y_AtZubehoerPreisDarst::EinzelPreis() : Y_AtZubehoerPreisDarst::Verrechnet()).Get());
  zubehoer.SetMwst(mwstKey);
  Aktualisiere(position);
  return zubehoer;
}

void Betrieb::Summiere(IBeleg& beleg, const IZubehoerEntry& vorbild) {
  // The new position refers to the kind of the given accessory, which must be attached to a
  // position by then. It is appended at the end, and the recalculation moves the amounts into it.
  auto summe = std::make_unique<Y_SumZubehoerEntry>(Y_KidFactory::GetNewKid(), beleg.GetPositionsDaten());
  Verlange(summe->SetRefZubehoerTo(dynamic_cast<const Y_ZubehoerEntry*>(&vorbild)) &&
               beleg.GetPositionsDaten()->AddTail(std::move(summe)) && beleg.AktualisiereAlles(),
           "summed accessories");
}

// Has to be called after a setter on a position or its accessories. It looks up the place of the
// position by its id, tells the list of the change there and recalculates the document.
void Betrieb::Aktualisiere(IPositionEntry& position) {
  Y_ListPos pos;
  position.GetPosTab()->pFindKey(position.GetKid(), pos);
  Verlange(position.GetPosTab()->UpdateAt(pos, &position) && position.GetBeleg()->AktualisiereAlles(),
           "updating a position");
}

// ---- Invoices

std::unique_ptr<Y_ExchangeItemClass> Betrieb::CreateBaum(IBeleg& beleg, Y_Error& error) {
  const Y_ArchiveRef settings = std::make_unique<Y_Archive>();
  if (land == Deutschland) deutsch.StoreToArchive(*settings);
  else italienisch.StoreToArchive(*settings);
  return ERechnung::Erstelle(beleg, *workSpace, {land == Deutschland ? L"deu" : L"Ita", ansicht, settings}, error);
}

std::string Betrieb::Fehler(IBeleg& beleg) {
  // Three results are possible: "none" when there is an invoice, the key of the first error, and
  // an empty string when the creation failed without saying why. The totals are not recalculated
  // here, unlike in Erstelle.
  Y_Error error;
  if (CreateBaum(beleg, error)) return "none";
  return error.IsEmpty() ? "" : error.ErrorItemListe().front().GetKey().ToUtf8();
}

Rechnung Betrieb::Erstelle(IBeleg& beleg, const std::string& name) {
  Y_Error error;
  Verlange(beleg.AktualisiereAlles(), "the totals");
  auto root = CreateBaum(beleg, error);
  Verlange(root != nullptr, name + ": " + error.ToString().ToUtf8());
  Rechnung rechnung(std::move(root));
  SCOPED_TRACE(name);
  PruefeSummen(rechnung, beleg);
  Buchpruefung::Pruefe(beleg);

  // Used only if the variable is not set, but declared here so that the folder outlives the
  // writing. The file is then called de-plain.xml or it-plain.xml, for example, so the two
  // countries don't overwrite each other.
  const TempFolder sonst;
  const char* const ordner = std::getenv("LUMO_INVOICE_FILES");
  const std::string datei =
      (ordner ? ordner : sonst.Path().string()) + (land == Deutschland ? "/de-" : "/it-") + name + ".xml";
  EXPECT_TRUE(ERechnung::Schreibe(rechnung.Root(), Y_FileName(Y_LStringW::FromUtf8(datei)), error))
      << error.ToString().ToUtf8();
  return rechnung;
}

void Betrieb::PruefeSummen(const Rechnung& rechnung, const IBeleg& beleg) const {
  // The Italian settings can ask for the company's own currency, and then the total must be taken
  // in that view as well, whatever ansicht says.
  const bool eigene = land == Italien && !italienisch.IsKundenAnsicht();
  const std::string zahlbar = beleg.GetBelegSumme(eigene ? Mandant : ansicht).ToString(L'.', 2).ToUtf8();
  if (land == Italien) {
    EXPECT_EQ(rechnung.Wert(L"importototaledocumento"), zahlbar);
    EXPECT_EQ(rechnung.Wert(L"importopagamento"), zahlbar);
    // Taxable amounts and taxes of all rates must come to the total exactly: 275.00 + 75.00 +
    // 52.25 + 5.25 = 407.50.
    Y_Currency summe;
    for (const Y_LStringW& key : Y_String_Array{L"imponibileimporto", L"imposta"})
      for (const std::string& text : rechnung.Alle(key)) summe += Y_Currency::FromDouble(std::stod(text));
    EXPECT_EQ(summe.ToString(L'.', 2).ToUtf8(), zahlbar) << "the summary";
    if (italienisch.HasToVerrechnen()) return;  // settled prices are rounded one by one
    EXPECT_EQ(JeSatz(rechnung.Alle(L"dettagliolinee", {L"aliquotaiva", L"prezzototale"})),
              JeSatz(rechnung.Alle(L"datiriepilogo", {L"aliquotaiva", L"imponibileimporto"})));
    return;
  }
  const Y_LStringW zeile = beleg.IsGutschrift() ? Y_LStringW(L"creditnote_line") : L"invoice_line";
  EXPECT_EQ(rechnung.Wert(L"amount_due_for_payment"), zahlbar);
  EXPECT_EQ(JeSatz(rechnung.Alle(zeile, {L"vat_category_rate", L"invoice_line_net_amount"})),
            JeSatz(rechnung.Alle(L"vat_category_subtotal", {L"vat_category_rate", L"vat_category_taxable_amount"})));
  for (const std::string& text : rechnung.Alle(
           zeile, {L"invoiced_quantity", L"credited_quantity", L"price_amount", L"invoice_line_net_amount"})) {
    std::istringstream werte(text);
    // The text of a line begins with the unit, since that is found below the quantity: "H87 3
    // 100.00 300.00". Of the two quantity names only the one that fits the kind of document gives
    // a value.
    std::string einheit;
    double menge = 0, preis = 0, netto = 0;
    werte >> einheit >> menge >> preis >> netto;
    // Net amounts are rounded to cents, so one cent of difference is allowed; the bit beyond it is
    // for the inexact double.
    EXPECT_NEAR(menge * preis, netto, 0.0101) << text;
  }
  const Texte kennungen = rechnung.Alle(L"invoice_line_identifier");
  // A set drops duplicates, so its size equals the number of lines only if each line has an
  // identifier and no two share one.
  EXPECT_EQ(std::set(kennungen.begin(), kennungen.end()).size(), rechnung.Alle(zeile).size());
}
