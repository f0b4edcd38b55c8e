#include "Buero.h"

#include <stdexcept>

#include "host/Partner.h"
#include "host/Vorgaenge.h"
#include "lumo/agreements/YVereinbartes.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YBelegFactory.h"
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YBuergschaftsRechnung.h"
#include "lumo/documents/YKettenRechnung.h"
#include "lumo/documents/YOutTransferBeleg.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/documents/YVertrag.h"
#include "lumo/documents/YVertragsKonto.h"
#include "lumo/entries/YArtikelEntry.h"
#include "lumo/entries/YFreeArtikelEntry.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/evaluation/YPosTabAuswertungsAktualisierer.h"
#include "lumo/measures/IMass.h"
#include "lumo/measures/YPosTabEntryMenge.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YOhneWare.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryFactory.h"
#include "lumo/postab/YVKVorgangFactory.h"
#include "lumo/process/YStubErsteller.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/production/YBelegTechnikDatenBearbeiter.h"
#include "lumo/production/YEinsatzEmpfehlung.h"
#include "lumo/status/YNachfolger.h"
#include "lumo/status/YPosUebData.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totalstable/YGewaehrleistungsEinbEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/appfw/YSettings.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YStepLog.h"
#include "platform/screen/IRTFStream.h"
#include "platform/store/IWorkSpace.h"
#include "platform/trade/YMenge.h"
#include "platform/trade/YPreis.h"

void Verlange(bool gelungen, const char* schritt) {
  if (!gelungen) throw std::runtime_error(schritt);
}

void Verlange(bool gelungen, const char* schritt, const Y_Error& gruende) {
  if (!gelungen) YGetActiveErrorHandler().HandleErrors(gruende);
  Verlange(gelungen, schritt);
}

static void Fuelle(IPosTabEntry& entry, const std::unique_ptr<Y_ExchangeItemClass>& daten) {
  Y_ErrorLog log;
  const bool gefuellt = daten && entry.SetPosTabEntryData(*daten, log);
  Y_Error error;
  Verlange(YEndStep(gefuellt, log, error), "Stammdaten übernehmen", error);
}

// The library has told why it takes none: the line would have one piece, and be sold.
static void SetzeStueck(IPositionEntry& position, int stueck) {
  position.SetStueck(stueck);
  Verlange(position.GetStueck() == stueck, "Stückzahl setzen");
}

// The list of processes is told what was saved. That stays saved when the list cannot be reached: who took it for a
// failure and tried again would have two.
static void Melde(Y_StubErsteller&& ersteller, Y_VkVorgang& vorgang) {
  Y_Error error;
  if (!Vorgaenge::Melde(std::move(ersteller), vorgang, error)) YGetActiveErrorHandler().HandleErrors(error);
}

Buero::Buero(IWorkSpace& workSpace, const Y_ID& partner, const Y_LStringW& nummer, const Y_LStringW& bezeichnung) {
  Y_Error error;
  auto neu = Y_VKVorgangFactory::CreateVorgang(&workSpace);
  const auto daten = Partner::CreateDaten(partner);
  Verlange(neu && daten && neu->SetGpData(*daten, error), "Vorgang anlegen", error);
  neu->SetVorgangsNummer(nummer);
  neu->SetBezeichnung(bezeichnung, L"\n");
  m_vorgang = workSpace.Insert(neu);
  Verlange(m_vorgang, "Vorgang speichern");
  Melde(Y_StubErstellerVorgangNeu(), *m_vorgang);
}

IBeleg& Buero::Neu(const Y_LStringW& className, const Y_LStringW& nummer, const IBeleg* referenz,
                   const std::function<void(IBeleg&)>& fuelle) {
  std::unique_ptr<IBeleg> neu = Y_BelegFactory::CreateBelegByClassName(className);
  Verlange(!neu->IsHauptAuftrag() || Y_VorgangManager::CanEnableHauptAuftragCreation(m_vorgang),
           "Hauptauftrag anlegen: ein Vorgang hat einen, und der kommt vor seinen Aufträgen");
  neu->SetBelegNummer(nummer);
  if (referenz) neu->SetReferenzBelegId(referenz->GetKid());
  return LegeAn(std::move(neu), [&](IBeleg& beleg) {
    if (Y_PosTab* posTab = beleg.GetPositionsDaten()) posTab->SetPosNrInkrMode(InkrErsteEbene);
    // Never stored without what it deducts: the next one would be without that, and without the order's discounts.
    if (auto* const rechnung = dynamic_cast<Y_KettenRechnung*>(&beleg)) SetzeFort(*rechnung);
    if (fuelle) fuelle(beleg);
  });
}

IBeleg& Buero::Kopiere(const IBeleg& beleg, const Y_LStringW& nummer) {
  Verlange(beleg.SupportsDuplizieren(), "Beleg kopieren: nicht bei dieser Belegart");
  auto kopie = Y_VorgangManager::CreateBelegKopie(m_vorgang, &beleg);
  Verlange(kopie != nullptr, "Beleg kopieren");
  kopie->SetBelegNummer(nummer);
  kopie->SetBearbeiter(YGetSettings().GetUser());
  kopie->SetExtSysKey({});                                            // by which another system knows the first one
  kopie->GetZahlungsDaten()->SetHandeingabeZahlungsReferenzText({});  // else the customer pays the first one
  return LegeAn(std::move(kopie), [](IBeleg& neu) {  // the copy of last year's invoice would be due last year
    const Y_Date heute = Y_Date::GetCurrentDate();
    Verlange(neu.ChangeBelegDatumTo(heute) && neu.ChangeErfassungsDatumTo(heute), "Beleg datieren");
  });
}

IBeleg& Buero::LegeAn(std::unique_ptr<IBeleg> neu, const std::function<void(IBeleg&)>& beginne) {
  const Y_ID kid = neu->GetKid();
  IBeleg& beleg = *neu;
  try {
    Verlange(m_vorgang->InsertBeleg(std::move(neu), true), "Beleg anlegen");
    beginne(beleg);
    Verlange(Sichere(), "Beleg anlegen");
  } catch (...) {
    m_vorgang->DeleteBeleg(kid);  // else who tries again has two
    throw;
  }
  return beleg;
}

IBeleg& Buero::GetBeleg(const Y_AtVKBelegArt& art) const {
  for (IBeleg* beleg : m_vorgang->GetBelegIterator())
    if (beleg && beleg->GetBelegArt() == art) return *beleg;
  throw std::runtime_error("Beleg finden");
}

IPositionEntry& Buero::AddFenster(IBeleg& beleg, const Technik::Entwurf& entwurf, int stueck) {
  auto fenster = Y_PosTabEntryFactory::CreateKonstruktionsEntry(beleg.GetPositionsDaten());
  Fuelle(*fenster, Technik::CreateDaten(entwurf, stueck));
  return Add(beleg, std::move(fenster));
}

IPositionEntry& Buero::AddVariante(IPositionEntry& fenster, const Technik::Aenderung& aenderung) {
  auto variante = Y_PosTabEntryFactory::CreateKonstruktionsVarEntry(fenster.GetPosTab());
  Y_ErrorLog log;
  Y_Error error;
  const bool gezeichnet = variante->SetRefKonstruktion(fenster.GetKid()) &&
                          variante->UpdateChangeSkript(Technik::CreateSkript(aenderung), log);
  Verlange(YEndStep(gezeichnet, log, error), "Variante zeichnen", error);
  SetzeStueck(*variante, fenster.GetStueck());  // else ten windows in another colour are offered at the price of one
  return Add(*fenster.GetBeleg(), std::move(variante));
}

IPositionEntry& Buero::AddArtikel(IBeleg& beleg, const Y_ID& artikel, int stueck) {
  auto position = Y_PosTabEntryFactory::CreateArtikelEntry(beleg.GetPositionsDaten());
  Fuelle(*position, Artikel::CreateDaten(artikel));
  SetzeStueck(*position, stueck);
  return Add(beleg, std::move(position));
}

IPositionEntry& Buero::AddRollladen(IBeleg& beleg, double breite, double hoehe, int stueck) {
  auto rollladen = Y_PosTabEntryFactory::CreateTechnikArtikelEntry(beleg.GetPositionsDaten());
  Fuelle(*rollladen, Technik::CreateArtikelDaten(breite, hoehe));
  SetzeStueck(*rollladen, stueck);
  return Add(beleg, std::move(rollladen));
}

// The technical data of an article are made anew, with both measures: one that stays is that of the line.
static Y_ArchiveRef CreateTechnik(IPositionEntry& artikel, const Artikel::Masse& masse) {
  double breite = 0, hoehe = 0;
  const auto editor = artikel.CreatePositionsMengenBearbeiter(true);
  for (const IMass* mass : std::as_const(*editor).GetEinzelMengen())
    if (mass->IsBreite()) breite = mass->GetMenge().GetValue();
    else if (mass->IsHoehe()) hoehe = mass->GetMenge().GetValue();
  return Technik::CreateArtikelTechnik(masse.breite.IsNull() ? breite : masse.breite.GetValue(),
                                       masse.hoehe.IsNull() ? hoehe : masse.hoehe.GetValue());
}

void Buero::Miss(IPositionEntry& position, const Artikel::Masse& masse) {
  Y_PosTabAuswertungsAktualisierer technik(Y_AuswertungsVisitorBasis::RenewAllMode(), nullptr);
  Y_ErrorLog log;
  Y_Error error;
  bool gemessen = false;
  if (auto* const fenster = dynamic_cast<Y_KonstruktionsEntry*>(&position))
    gemessen = technik.DoWork(fenster, masse.breite, masse.hoehe, log);
  else if (auto* const artikel = dynamic_cast<Y_TechnikArtikelEntry*>(&position))
    gemessen = technik.DoWork(artikel, CreateTechnik(position, masse), log);
  else if (!position.IsKonstruktionsVarEntry()) {  // its size is in its script
    Artikel::SetzeMasse(position, masse);          // false: it has that size already
    gemessen = true;
  }
  Verlange(YEndStep(gemessen, log, error), "Maße ändern", error);
  Aktualisiere(*position.GetBeleg());
}

void Buero::Zeichne(IPositionEntry& fenster, const Technik::Aenderung& aenderung) {
  Verlange(fenster.IsKonstruktionsEntry(), "Fenster zeichnen: es ist keines");
  Y_ErrorLog log;
  Y_Error error;
  const Y_ArchiveRef skript = Technik::CreateSkript(aenderung);
  Verlange(YEndStep(Y_BelegTechnikDatenBearbeiter(log, nullptr).DoWork(&fenster, skript), log, error),
           "Fenster zeichnen", error);
  Aktualisiere(*fenster.GetBeleg());
}

IPositionEntry& Buero::Add(IBeleg& beleg, std::unique_ptr<IPositionEntry> position) {
  // A variant in an order, say, would count in its total, and no invoice could have it.
  Verlange(beleg.Supports(position->ClassName()), "Position anfügen: nicht in dieser Belegart");
  IPositionEntry& neu = *position;
  Verlange(beleg.GetPositionsDaten()->AddTail(std::move(position)), "Position anfügen");
  Aktualisiere(beleg);
  return neu;
}

void Buero::AddZubehoer(IPositionEntry& position, const Y_ID& artikel) {
  auto zubehoer = Y_PosTabEntryFactory::CreateZubehoerEntry(&position);
  Fuelle(*zubehoer, Artikel::CreateDaten(artikel));
  Verlange(position.AppendZubehoer(std::move(zubehoer)), "Zubehör anfügen");
  Aktualisiere(*position.GetBeleg());
}

// A document says what its building asks of the windows: a wind load of class B4, say, or 0.95 W/m²K.
static bool VerlangtEtwas(const IBeleg& beleg) {
  return beleg.GetWaermeschutzEmpfehlungsDaten().GetValue() != 0 ||
         !(beleg.GetEinsatzEmpfehlungsDaten() == Y_EinsatzEmpfehlung(true));
}

// What was agreed for the order, another VAT, calculation, terms of payment, a building site or who gets the invoice,
// is not what a new document of its process begins with. It comes before the first goods, and only then: what has been
// typed since stays. A link of a chain of invoices has it from SetzeFort, and a supplier a currency of his own.
static void UebernimmVereinbartes(IBeleg& ziel, IBeleg* vorgaenger) {
  Verlange(vorgaenger, "Vorgänger lesen");
  const auto istText = [](const IPositionEntry* position) { return YIsOhneWare(*position); };
  if (!std::ranges::all_of(*ziel.GetPositionsDaten(), istText)) return;
  using enum Y_BelegKopfTeil;
  if (VerlangtEtwas(*vorgaenger))  // also of a supplier
    Verlange(ziel.UebernehmeAusVorgBeleg(EinsatzEmpfehlung, vorgaenger), "Anforderungen übernehmen");
  if (ziel.IsTransferBeleg()) return;
  for (const Y_BelegKopfTeil teil :
       {GpAssignment, Waehrung, MwstSystem, Anschrift, LieferAnschrift, RechnungsAnschrift})
    Verlange(ziel.UebernehmeAusVorgBeleg(teil, vorgaenger), "Vereinbartes übernehmen");
  // False: all but the project's material prices, which a quote copied from an old process has under other keys
  ziel.UebernehmeAusVorgBeleg(Kondition, vorgaenger);
  if (ziel.SupportsBelegZahlungsBedingungen())  // not a credit note
    Verlange(ziel.UebernehmeZahlungsBedAusVorgBeleg(vorgaenger), "Zahlungsbedingung übernehmen");
}

// An invoice has the pieces of a delivery note from the orders behind it. What was typed there comes from the note.
static std::vector<const IBeleg*> GetQuellen(const IBeleg& vorgaenger) {
  std::vector<const IBeleg*> quellen{&vorgaenger};
  if (vorgaenger.IsLieferschein())
    for (const Y_ID& kid : vorgaenger.GetVorgaengerBelegIds())
      if (const IBeleg* const auftrag = vorgaenger.GetVorgang()->GetBeleg(kid)) quellen.push_back(auftrag);
  return quellen;
}

static bool IsNurFracht(const IBeleg& beleg) {
  return beleg.GetPosStkZahl() == 0 && !beleg.GetBelegSumme(Y_LumoAnsicht::Mandant()).IsZero();
}

// Positions come without what was agreed on the totals of their document. That comes once, so that what has been typed
// there since stays when more positions come. A link of a chain of invoices has it from SetzeFort. A supplier gives his
// own discounts, not those of the customer.
static void UebernimmRabatte(IBeleg& ziel, IBeleg& vorgaenger) {
  using namespace Y_Vereinbartes;
  if (!ziel.Supports(Y_BelegFeature::BelegSummen) || dynamic_cast<const Y_KettenBeleg*>(&ziel) ||
      dynamic_cast<const Y_LieferantenBeleg*>(&ziel))
    return;
  const X_Id herkunft = ziel.GetSummenDaten()->GetHerkunftsBelegId();  // of what was delivered, the order
  const bool sindVonHier =
      herkunft == X_Id(vorgaenger.GetKid()) || vorgaenger.GetVorgaengerBelegIds().Contains(herkunft.ToKid());
  // Where those of another order stay, the library says so: its windows are here, too.
  const std::vector<const IBeleg*> quellen = GetQuellen(vorgaenger);
  int stueck = 0;
  for (const IBeleg* quelle : quellen)  // of a contract, an invoice has copies, each time of all
    stueck +=
        quelle->IsVertrag() ? quelle->GetPosStkZahl() : ziel.GetAusVorgaengerUebernommenePosStkZahl(quelle->GetKid());
  // An order for freight alone has no pieces here, and its freight stays.
  const IBeleg* const bisherige = YFindHerkunft(ziel);
  const bool istAlles = stueck == ziel.GetPosStkZahl() && !(bisherige && IsNurFracht(*bisherige));
  // The customer's usual discount, which a new document has, comes with the totals of an order that has it, too.
  const auto hatEigene = [&](const IBeleg* quelle) {
    return quelle->SupportsBelegSummen() && !GetFehlende(ziel, *quelle, ziel).empty();
  };
  if (herkunft.IsNull() && !istAlles && std::ranges::any_of(quellen, hatEigene)) {  // typed for lines of its own
    for (const IBeleg* quelle : quellen) {
      if (!quelle->SupportsBelegSummen()) continue;
      Zeilen andere = GetFehlende(*quelle, ziel, ziel);
      for (const ISumTabEntry* eigene : GetFehlende(ziel, *quelle, ziel))  // a fixed amount is for those lines alone
        if (!eigene->IsAbsolut()) andere.push_back(eigene);
      if (!andere.empty())
        YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ANDERE_ZUABSCHLAEGE",
                                            {ziel.GetBelegNummer(), quelle->GetBelegNummer()});
    }
    return;
  }
  if (!herkunft.IsNull() && (sindVonHier || !istAlles)) {
    if (!sindVonHier && bisherige && IsNurFracht(vorgaenger))
      YGetActiveErrorHandler().HandleHint(L"ERF_HINT_ANDERE_ZUABSCHLAEGE",
                                          {bisherige->GetBelegNummer(), vorgaenger.GetBelegNummer()});
    return;
  }
  if (ziel.UebernehmeZuAbschlagAusVorgBeleg(&vorgaenger)) return;
  Y_BelegListe geaendert;
  for (const IBeleg* quelle : quellen)  // the next try would find nothing open, and leave the goods without them
    ziel.ReUebergebeAllePositionenAnVorgBeleg(ziel.GetVorgang()->GetBeleg(quelle->GetKid()), geaendert);
  Verlange(false, "Rabatte übernehmen");
}

void Buero::Beginne(IBeleg& ziel, IBeleg* vorgaenger) {
  if (vorgaenger->IsInTransferBeleg() && (ziel.IsAngebot() || ziel.IsAuftrag()))  // by this note it is found again
    Verlange(ziel.AddTransferBelegNote(vorgaenger), "Beleg des Partners nennen");
  if (!dynamic_cast<const Y_KettenBeleg*>(&ziel)) return UebernimmVereinbartes(ziel, vorgaenger);
  // Who fills a link of a chain that was never continued, on the next day say, would bill again what was billed.
  if (!ziel.GetSummenDaten()->GetHerkunftsBelegId().IsNull()) return;
  if (auto* const rechnung = dynamic_cast<Y_KettenRechnung*>(&ziel)) SetzeFort(*rechnung);
  else SetzeFort(dynamic_cast<Y_AbschlagsZahlung&>(ziel));
}

void Buero::Uebernimm(IBeleg& ziel, IBeleg& vorgaenger) {
  Beginne(ziel, &vorgaenger);
  Y_BelegListe geaendert;
  const Y_MultiState auswahl(IBeleg::NurDatengeber);  // a supplier is asked for his parts alone
  const auto umfang = [&] { return std::pair(ziel.GetCountPositionen(), ziel.GetPosStkZahl()); };
  const auto vorher = umfang();
  Verlange(ziel.UebernehmeAllePositionenAusVorgBeleg(&vorgaenger, geaendert, auswahl), "Positionen übernehmen");
  if (umfang() != vorher || IsNurFracht(vorgaenger)) UebernimmRabatte(ziel, vorgaenger);  // else nothing was open
  Aktualisiere(ziel);
}

void Buero::Uebernimm(IBeleg& ziel, IPositionEntry& position, const Y_StkUebDataListe& stuecke) {
  if (stuecke.IsEmpty() && position.SupportsPosUebernahme()) return;  // none is left: the customer would read "0"
  Beginne(ziel, position.GetBeleg());
  Y_PosUebDataListe auswahl;
  auswahl.AddTail(Y_PosUebData(position.GetKid(), stuecke));
  Y_BelegListe geaendert;
  Verlange(ziel.UebernehmePositionenAusBeleg(position.GetBeleg(), geaendert, auswahl), "Stücke übernehmen");
  UebernimmRabatte(ziel, *position.GetBeleg());
  Aktualisiere(ziel);
}

void Buero::SetzeFort(Y_AbschlagsZahlung& abschlag) {
  UebernimmVereinbartes(abschlag, abschlag.GetReferenzBeleg());
  Y_BelegListe geaendert;
  Verlange(Belegkette::SetzeFort(abschlag, geaendert), "Abschlag fortsetzen");
  Aktualisiere(abschlag);
}
void Buero::SetzeFort(Y_KettenRechnung& rechnung) {
  UebernimmVereinbartes(rechnung, rechnung.GetReferenzBeleg());
  // The windows of a partial invoice stand here again: at a new rate of the order, they would be charged once more.
  if (IBeleg* const voriges = rechnung.GetVorgaengerBeleg(); voriges && voriges->IsTeilRechnung())
    Verlange(rechnung.UebernehmeWaehrungAusVorgBeleg(voriges), "Umrechnungskurs behalten");
  Y_BelegListe geaendert;
  Verlange(Belegkette::SetzeFort(rechnung, geaendert), "Rechnung fortsetzen");
  Aktualisiere(rechnung);
}

using MwstKeys = std::pair<Y_ID, Y_ID>;  // the second one counts where two taxes are due

static double GetBruttoFaktor(const IBeleg& beleg, const MwstKeys& keys) {
  const auto satz = Y_MwstBerechner::GetGesamtSatz(&beleg.GetMwstSettings(), keys.first, keys.second);
  return 1 + satz.value_or(Y_Prozent()).GetValue() / 100;
}

// Net at the VAT rates of the last one: he pays the gross amounts that he has held back, also those of an older rate.
// Credit notes have given back their share.
static std::map<MwstKeys, Y_Currency> GetEinbehalte(const IBeleg& letzte, IRTFStream& text) {
  const auto istInIhrerKette = [&](const IBeleg& rechnung) {
    return letzte.IsSchlussRechnung() && dynamic_cast<const Y_KettenRechnung*>(&rechnung) &&
           rechnung.GetReferenzBelegId() == letzte.GetReferenzBelegId();
  };
  std::map<MwstKeys, double> genaue;
  for (const IBeleg* const beleg : letzte.GetVorgang()->GetBelegIterator()) {
    Verlange(beleg, "Belege lesen");
    const IBeleg* const rechnung = beleg->IsGutschrift() ? beleg->GetReferenzBeleg() : beleg;
    if (!rechnung || (rechnung != &letzte && !istInIhrerKette(*rechnung))) continue;
    for (const ISumTabEntry* const zeile : *beleg->GetSummenDaten())
      if (const Y_GewaehrleistungsEinbEntry* const einbehalt = zeile->GetGewaehrleistungsEinbEntry()) {
        einbehalt->GetLangText(text, Y_LumoAnsicht::Gp());
        for (const auto& summe : einbehalt->GetNettoSummen(Y_LumoAnsicht::Gp())) {
          const MwstKeys keys{summe.IdMwst, summe.IdMwst2};
          const double betrag = summe.NettoSumme.ToDouble() * GetBruttoFaktor(*beleg, keys);
          genaue[keys] += beleg->IsGutschrift() ? betrag : -betrag;  // below zero: he has not paid it
        }
      }
  }
  std::map<MwstKeys, Y_Currency> einbehalte;
  for (const auto& [keys, brutto] : genaue) {
    const Y_Preis netto(brutto / GetBruttoFaktor(letzte, keys), &letzte.GetGpWaehrung());
    if (!netto.GetValue().IsZero()) einbehalte[keys] = netto.GetValue();
  }
  return einbehalte;
}

IBeleg& Buero::BerechneEinbehalt(const IBeleg& letzte, const Y_LStringW& nummer) {
  Verlange(letzte.IsRechnung() || letzte.IsSchlussRechnung(), "Einbehalt berechnen: erst nach der Schlussrechnung");
  Verlange(!Y_VorgangManager::IsBelegInBuergschaftsRechnungUebergeben(m_vorgang, letzte.GetKid()),
           "Einbehalt berechnen: er ist es schon");
  IRTFStream text;
  const auto einbehalte = GetEinbehalte(letzte, text);
  Verlange(!einbehalte.empty(), "Einbehalt berechnen: es gibt keinen");
  return Neu(Y_BuergschaftsRechnung::StaticClassName(), nummer, &letzte, [&](IBeleg& rechnung) {
    UebernimmVereinbartes(rechnung, rechnung.GetReferenzBeleg());
    for (const auto& [keys, betrag] : einbehalte) {
      auto neu = Y_PosTabEntryFactory::CreateFreeArtikelEntry(rechnung.GetPositionsDaten());
      Fuelle(*neu, Artikel::CreateDaten(Artikel::Sonderteil));
      IPositionEntry& position = Add(rechnung, std::move(neu));
      position.SetMwst(keys.first);
      position.SetMwst2(keys.second);
      position.SetKurzBez(text.GetText(L" "));
      position.SetLangText(text, Y_LumoAnsicht::Gp());
      bool changed = false;
      Verlange(
          position.CreatePositionsPreisBearbeiter(Y_LumoAnsicht::Gp(), 0)->ChangeEinzelPreisTo(betrag, changed, true),
          "Einbehalt berechnen");
    }
    Aktualisiere(rechnung);
  });
}

// Has it windows that a partner has ordered in that document? It notes the last one that it was filled from, but keeps
// the lines of all.
static bool HatVomPartner(const IBeleg& beleg, const IBeleg& eingang) {
  if (!beleg.HasTransferBelegNote()) return false;
  return beleg.GetTransferBelegNote() == eingang.GetBelegNummer() ||
         std::ranges::any_of(*eingang.GetPositionsDaten(), [&](const IPositionEntry* position) {
           return beleg.GetPositionsDaten()->pFindPosition(position->GetKid());
         });
}

bool Buero::IsLoeschbar(const IBeleg& beleg) const {
  if (Vorgaenge::HasEingang(beleg.GetKid())) return false;
  // A call-off may be billed by an invoice of its main order, which does not name it.
  if (beleg.IsAuftrag() && !beleg.GetUebernahmeStatus().IsErfasst()) return false;
  const X_Id kid(beleg.GetKid());
  for (const IBeleg* andere : m_vorgang->GetBelegIterator()) {
    if (!andere) return false;  // one that cannot be read may rest on it
    if (andere->IsTransferBeleg()) continue;
    // The partner's next order would get its number, by which the own ones name it.
    if (beleg.IsInTransferBeleg() && HatVomPartner(*andere, beleg)) return false;
    const Y_Kid_Set vorgaenger = andere->GetVorgaengerBelegIds();
    if (andere->GetReferenzBelegId() == kid || andere->GetVorgaengerBelegId() == kid ||
        vorgaenger.Contains(kid.ToKid()))
      return false;
    // Once an order has its final invoice, no other one is offered the windows of a plain invoice.
    if (beleg.IsRechnung() && beleg.ContainsUebernommenePositionen() && andere->IsSchlussRechnung() &&
        beleg.GetVorgaengerBelegIds().Contains(andere->GetReferenzBelegId().ToKid()))
      return false;
  }
  return true;
}

// What a partner has sent takes no windows back. Without its last order it is open again as a whole, or nobody makes
// what he has ordered.
void Buero::OeffneEingang(IBeleg& eingang) {
  for (const IBeleg* andere : m_vorgang->GetBelegIterator())
    if (!andere || HatVomPartner(*andere, eingang)) return;
  Verlange(eingang.SetStateAfterReset(), "Beleg des Partners öffnen");
  Aktualisiere(eingang);
}

void Buero::Loesche(IBeleg& beleg) {
  Verlange(IsLoeschbar(beleg), "Beleg löschen: er ist bezahlt oder storniert, oder andere beruhen darauf");
  const Y_ID kid = beleg.GetKid();
  IBeleg* const referenz = beleg.HasReferenzBeleg() ? beleg.GetReferenzBeleg() : nullptr;
  std::vector<IBeleg*> eingaenge;
  for (IBeleg* andere : m_vorgang->GetBelegIterator())
    if (andere && andere->IsInTransferBeleg() && HatVomPartner(beleg, *andere)) eingaenge.push_back(andere);
  Verlange(m_vorgang->DeleteBeleg(kid), "Beleg löschen");
  m_geloeschte.AddTail(kid);
  for (IBeleg* eingang : eingaenge) OeffneEingang(*eingang);
  Y_VertragsKonto* const konto =
      referenz && referenz->IsVertrag() ? referenz->GetVertrag()->GetVertragsKontoDaten() : nullptr;
  const Y_VertragsKontoBuchung* const buchung = konto ? konto->FindBelegBuchung(kid) : nullptr;
  if (!buchung) return;
  Verlange(konto->DelBuchung(Y_ID(buchung->GetKid())), "Buchung löschen");
  Aktualisiere(*referenz);
}

void Buero::Loesche(IPositionEntry& position) {
  IBeleg& beleg = *position.GetBeleg();
  Verlange(!beleg.GetBelegArt().IsValidRechnung() || IsLoeschbar(beleg),
           "Position löschen: die Rechnung ist bezahlt, oder andere Belege beruhen darauf");
  const Y_ID kid = position.GetKid();
  const int eigene = position.GetLoeschbareStk().Anzahl(), zurueck = position.GetReUebergebbareStk().Anzahl();
  Verlange(!position.SupportsPosUebernahme() || eigene + zurueck == position.GetStueck(),  // else nobody bills the rest
           "Position löschen: sie ist nicht mehr offen");
  Y_BelegListe geaendert;
  Verlange(zurueck == 0 || beleg.ReUebergebeEinzelPositionAnVorgBeleg(
                               m_vorgang->GetBeleg(position.GetVorgaengerBelegId()), kid, geaendert),
           "Position zurückgeben");
  Y_PosTab& posTab = *beleg.GetPositionsDaten();
  Y_ListPos pos;
  Verlange(!posTab.pFindPosition(kid, pos) || posTab.RemoveAt(pos), "Position löschen");
  for (int stelle = posTab.Anzahl() - 1; stelle >= 0; --stelle) {  // a variant without its window: one for 50.00?
    const auto* const variante = dynamic_cast<const Y_KonstruktionsVarEntry*>(posTab.pElement(stelle));
    Verlange(!variante || variante->GetRefKonstruktion() || posTab.RemoveAt(Y_ListPos(stelle)), "Variante löschen");
  }
  Aktualisiere(beleg);
}

void Buero::Aktualisiere(IBeleg& beleg) {
  Verlange(beleg.AktualisiereAlles() && m_vorgang->UpdateBeleg(beleg.GetKid(), &beleg), "Beleg aktualisieren");
}

void Buero::Speichere() { Verlange(Sichere(), "Speichern"); }

void Buero::HoleStand() {
  Y_Kid_Set eigene(m_geloeschte);
  for (const Y_Ref1To1Beleg* ref : m_vorgang->GetStatusIterator())
    if (ref->IsChanged()) eigene.Add(ref->GetKid());
  IWorkSpace seiner(m_vorgang->GetWorkSpace()->GetDatabase());
  const Y_VkVorgang* const stand = seiner.Get(Y_VkVorgang(m_vorgang->GetKid()));
  Verlange(stand, "Stand des Kollegen holen: den Vorgang gibt es nicht mehr");  // deleted, say, or archived
  Verlange(m_vorgang->ReloadByObject(stand, eigene), "Stand des Kollegen holen");
}

// A save writes all that is marked, and the list is told of all that was written: who begins an order has saved the
// quote, too. A document that was not edited is not marked: it would be in the way of the colleague who has edited it.
bool Buero::Sichere() {
  const auto istWeg = [&](const Y_ID& kid) { return !m_vorgang->GetShortBelegRef(kid); };  // else taken back
  for (const Y_ID& kid : m_geloeschte)
    Verlange(!istWeg(kid) || !Vorgaenge::HasEingang(kid), "Speichern: ein gelöschter Beleg ist inzwischen bezahlt");
  Y_Kid_Array neue, geaenderte;
  for (const Y_Ref1To1Beleg* ref : m_vorgang->GetStatusIterator())
    if (ref->IsChanged()) (ref->IsInserted() ? neue : geaenderte).AddTail(ref->GetKid());
  if (!m_vorgang->Save()) return false;
  for (const Y_ID& kid : neue) Melde(Y_StubErstellerBelegNeu(kid), *m_vorgang);
  Melde(Y_StubErstellerBelegUpdate(geaenderte), *m_vorgang);
  for (const Y_ID& kid : std::exchange(m_geloeschte, {}))
    if (istWeg(kid)) Melde(Y_StubErstellerBelegLoeschen(kid), *m_vorgang);
  return true;
}
