#include "lumo/crm/YBelegVekaIpsDatenErsteller.h"

#include "lumo/crm/YPosTabVekaIpsDatenErsteller.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YBetriebsAuftrag.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/process/YVkVorgang.h"

using Ersteller = Y_BelegVekaIpsDatenErsteller;

Ersteller::Y_BelegVekaIpsDatenErsteller(IWorkSpace* workSpace, IWorkerThread* thread)
    : Y_VekaIpsDatenErstellerBasis(workSpace, thread) {
  CreateEigenesZiel(L"ipsdaten").AddVersionEntry(GetIpsDataVersionNbr());
}

Ersteller::Y_BelegVekaIpsDatenErsteller(IWorkSpace* workSpace, Item* ziel, IWorkerThread* thread)
    : Y_VekaIpsDatenErstellerBasis(workSpace, ziel, thread) {
  if (ziel) ziel->AddVersionEntry(GetIpsDataVersionNbr());
}

bool Ersteller::DoWork(IBeleg* beleg, const Y_VekaIpsExportSettings& settings) {
  if (!beleg) return false;
  const bool mitFormaten = Init(beleg, settings);
  return VisitAndLog(*beleg, *this, L"BelegVekaIpsData", L"LOG_BELEGVEKAIPSDATA") && mitFormaten;
}

// Without a process an order writes nothing, and a production order all but its partners.
bool Ersteller::VisitAuftrag(Y_Auftrag* auftrag) {
  if (!auftrag) return false;
  return auftrag->GetVorgang() ? Write(*auftrag, auftrag->GetBelegNummer())
                               : YFail(GetError(), L"LUMO_ERR_REF_VORGANG_NULL_KEY");
}

bool Ersteller::VisitBetriebsAuftrag(Y_BetriebsAuftrag* auftrag) {
  if (!auftrag) return false;
  const auto referenz = auftrag->GetShortReferenzBelegRef();
  return Write(*auftrag, referenz ? referenz->GetBelegNummer() : Y_LStringW());
}

bool Ersteller::Write(const IBeleg& beleg, const Y_LStringW& auftragsNummer) {
  if (!GetZiel() || HasToAbort()) return false;
  Item& item = *GetZiel();
  bool ok = KopfToExchangeItem(beleg, auftragsNummer, item.AddNew<Item>(L"auftrag"));
  if (const Y_VkVorgang* const vorgang = beleg.GetVorgang()) {
    AnschriftsDataToExchangeItem(beleg, *vorgang, item.AddNew<Item>(L"kundenadresse"));
    LieferAnschriftsDataToExchangeItem(beleg, item.AddNew<Item>(L"lieferanschrift"));
    ArchitektenAnschriftsDataToExchangeItem(*vorgang, item.AddNew<Item>(L"architektenadresse"));
  } else {
    ok = YFail(GetError(), L"LUMO_ERR_REF_VORGANG_NULL_KEY");
  }
  TermineToExchangeItem(beleg, item.AddNew<Item>(L"termininformationen"));
  return PositionenToExchangeItem(beleg, item) && ok;
}

bool Ersteller::KopfToExchangeItem(const IBeleg& beleg, const Y_LStringW& auftragsNummer, Item& item) {
  item.AddItem(L"auftragsnummer", auftragsNummer);
  item.AddItem(L"betriebsauftragsnummer", beleg.GetBelegNummer());
  item.AddItem(L"vorgangnr", beleg.GetVorgangsNr());
  AddUser(item, L"auftragerfasser", L"auftragerfassertext", beleg.GetBearbeiter());
  AddUser(item, L"auftragbearbeiter", L"auftragbearbeitertext", beleg.GetLastBearbeiter());
  item.AddItem(L"belegbezeichnung", beleg.GetBezeichnung(L" "));
  item.AddItem(L"auftragdatum", GetValueFormattedAsDate(beleg.GetBelegDatum().GetValue()));
  const bool ok = BemerkungToExchangeItem(beleg.GetEinstellungsDaten(), L"belegbemerkung", item);
  return LangTextToExchangeItem(beleg.GetNotiz(), L"belegnotizen", item) && ok;
}

void Ersteller::AddPartner(Item& item, const Y_LStringW& nummer, const Y_LStringW& nummerIntern,
                           const Y_Anschrift& anschrift) {
  item.AddItem(L"gpnummer", nummer);
  item.AddItem(L"gpnummer_int", nummerIntern);
  AddAnschrift(item, anschrift, Adresse::Strasse);
}

void Ersteller::AnschriftsDataToExchangeItem(const IBeleg& beleg, const Y_VkVorgang& vorgang, Item& item) {
  const Y_QuendObjInfo& gp = beleg.GetGpInfo(true);
  AddPartner(item, gp.GetNr(), gp.GetNrIntern(), beleg.GetAnschrift());
  ItKontakteToExchangeItem(beleg.GetItKontakte(), item);

  static constexpr Y_LStringW keys[] = {L"vertreter1", L"vertreter2", L"vertreter3", L"vertreter4"};
  Y_String_Array vertreter;
  for (const Y_GpToGpRelation& relation : vorgang.GetGpRelationen())
    if (relation.IsRelationTypeVertreter()) vertreter.AddTail(relation.GetGpIdentnummer());
  vertreter.resize(std::size(keys));  // the interface knows no further ones
  for (std::size_t i = 0; i < std::size(keys); ++i) item.AddItem(keys[i], vertreter[i]);
}

void Ersteller::LieferAnschriftsDataToExchangeItem(const IBeleg& beleg, Item& item) {
  const bool hatEine = beleg.SupportsBelegLieferAnschrift();
  AddPartner(item, {}, {}, hatEine ? beleg.GetLieferAnschrift() : Y_Anschrift());
  LieferItKontakteToExchangeItem(hatEine ? beleg.GetItKontakte() : Y_ItKontaktListe(), item);
}

void Ersteller::ArchitektenAnschriftsDataToExchangeItem(const Y_VkVorgang& vorgang, Item& item) {
  const Y_GpToGpRelation* const erster =
      vorgang.GetGpRelationen().pFind(&Y_GpToGpRelation::IsRelationTypeArchitekt, true);
  const Y_GpToGpRelation architekt = erster ? *erster : Y_GpToGpRelation();
  AddPartner(item, architekt.GetGpIdentnummer(), architekt.GetGpIdentnummerIntern(), architekt.GetGpAnschrift());
  ItKontakteToExchangeItem(architekt.GetGpItKontaktListe(), item);
}

void Ersteller::TermineToExchangeItem(const IBeleg& beleg, Item& item) const {
  using Termine = Y_BelegTerminListe;
  using Quelle = Y_Termin (Termine::*)() const;
  static constexpr struct {
    TerminKeys keys;
    Quelle geplant, eingegeben;  // what a planning module has set goes first
  } zeilen[] = {
      {{L"liefertermin", L"liefertermin_kw", L"liefertermin_bem"},
       &Termine::GetKapaLieferTermin,
       &Termine::GetLieferTermin},
      {{L"liefertermin_glas", L"liefertermin_glas_kw", L"liefertermin_glas_bem"},
       &Termine::GetMawiGlasLieferTermin,
       &Termine::GetGlasLieferTermin},
      {{L"fertigungsbeginn", L"fertigungsbeginn_kw", L"fertigungsbeginn_bem"},
       &Termine::GetKapaFertigungsBeginn,
       &Termine::GetFertigungsBeginn},
      {{L"montagetermin", L"montagetermin_kw", L"montagetermin_bem"},
       &Termine::GetMoplaMontageTermin,
       &Termine::GetMontageTermin},
  };
  const Termine& termine = beleg.GetPlanungsDaten(true).GetTermine();
  for (const auto& zeile : zeilen) {
    const Y_Termin geplant = (termine.*zeile.geplant)();
    AddTermin(item, zeile.keys, geplant.IsSet() ? geplant : (termine.*zeile.eingegeben)());
  }
}

bool Ersteller::PositionenToExchangeItem(const IBeleg& beleg, Item& item) {
  if (HasToAbort()) return false;
  Y_PosTabVekaIpsDatenErsteller positionen(m_workSpace, &item, GetWorkerThread());
  return positionen.DoWork(beleg.GetPositionsDaten(), m_settings) || YFail(GetError(), positionen.GetError());
}
