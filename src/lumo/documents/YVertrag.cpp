/*
 * Ties a contract document to its account, which holds the billing schedule and the bookings. An
 * invoice is entered there as a booking; after that the contract is marked as changed and its
 * statuses are derived anew, since the billing status comes from the account. Loading, copying and
 * editing each replace or refill the account, and it has to be in place before the statuses are
 * computed.
 */
#include "lumo/documents/YVertrag.h"

#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/status/YBelegStatusManager.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/core/YErrorHandler.h"

// A new one. The other constructor is for what is read or copied, and brings its account.
Y_Vertrag::Y_Vertrag(const Y_ID& kid) : Y_Beleg(kid, Y_AtVKBelegArt::Vertrag()) { GetVertragsKontoDaten()->Init(); }
Y_Vertrag::Y_Vertrag(Y_VkVorgang* vorgang) : Y_Beleg(vorgang, Y_AtVKBelegArt::Vertrag()) {}

// Does not return null. The pointer holds until SetVertragsKontoDaten, loading or copying replaces
// the account, so it should not be kept beyond these.
Y_VertragsKonto* Y_Vertrag::GetVertragsKontoDaten() const {
  if (!m_konto) m_konto = std::make_unique<Y_VertragsKonto>(const_cast<Y_Vertrag*>(this));
  return m_konto.get();
}

bool Y_Vertrag::SetVertragsKontoDaten(std::unique_ptr<Y_VertragsKonto> konto) {
  if (!konto) return false;
  // Must come before the move, which destroys the old account: an invoice booked there while a
  // copy was being edited would lose its period.
  if (m_konto) konto->KeepBuchungenOf(*m_konto);
  m_konto = std::move(konto);
  m_konto->SetOwner(this);  // it may be a copy of another contract's
  return AktualisiereStatusDaten();
}

X_Date Y_Vertrag::GetFaelligkeitsDatum() const { return GetVertragsKontoDaten()->GetDatumNaechsteFaelligkeit(); }

// An invoice bills one period, also when it is booked again after a save that failed, or after a change.
bool Y_Vertrag::InsertRechnungsBuchung(IBeleg* rechnung) {
  Y_QuendObjInfo info;
  if (!rechnung || !rechnung->GetObjInfo(info, 0)) return false;
  const Y_Currency betrag = rechnung->GetBelegSumme(Y_LumoAnsicht::Mandant());
  // This also makes the account if there is none yet, so m_konto can be used directly below.
  Y_VertragsKontoBuchungen& buchungen = GetVertragsKontoDaten()->GetBuchungsIterator();
  Y_ListPos pos;
  // A booking that is found keeps its period and due date; just the reference and the amount are
  // renewed, and the schedule does not move.
  if (auto* const gebucht = buchungen.pFind(&Y_VertragsKontoBuchung::GetBelegId, info.GetKid(), pos)) {
    gebucht->SetBuchungsRef(info);  // its number may be another one by now, too
    gebucht->SetBuchungsWert(betrag);
  } else if (!m_konto->AddBuchung(info, betrag))
    return YReportError(L"ERR_LUMO_VERTRAG_NICHTS_FAELLIG", {info.GetNr()});
  return NoteBuchungen();
}

// Unsaved, the contract would bill a period again, or never.
bool Y_Vertrag::NoteBuchungen() {
  // A contract without a process has nothing to mark, but its statuses still follow the bookings.
  if (GetVorgang()) GetVorgang()->MarkGeaendert(*this);
  return AktualisiereStatusDaten();
}

bool Y_Vertrag::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                   Y_FieldContainerInfo* info) const {
  // The account gets the key without its head and splits the rest once more.
  if (Y_LStringW head, rest;
      Y_FieldContainerItem::SplitKey(key, head, rest) && Y_FieldContainerItem::CompareKeys(head, L"VERTRAGSKONTO"))
    return GetVertragsKontoDaten()->FillFieldContainer(rest, item, info);
  return Y_Beleg::FillFieldContainer(key, item, info);
}

bool Y_Vertrag::AktualisiereStatusDaten() {
  using enum Y_StatusCounts::AT_Count;
  static constexpr int zaehler[] = {Abgerechnete, AusVorgaengerUebernommene, AusVorgaengerKopierte, ReUebernehmbare,
                                    Abrechenbare};
  m_vorgaengerIds.RemoveAll();
  CollectVorgaengerIds(Umfang::Gezaehlte);
  // If counting fails, the billing status keeps its former value.
  if (!CountStuecke(zaehler)) return false;
  m_abrechnungsStatus = Y_BelegStatusManager::GetAbrechnungsStatus(GetVertragsKontoDaten());
  return true;
}

// What an invoice has billed stays with it.
bool Y_Vertrag::UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert, const Y_MultiState&) {
  if (!vorgaenger) return false;
  using namespace Y_PosUebAuftraege;
  Y_PosUebDataListe auftraege = Abzurechnende(*vorgaenger, *this, &IPositionEntry::SupportsKomplettUebernahme,
                                              &IPositionEntry::GetAnVertragUebergebbareStk);
  LasseErledigte(auftraege, *vorgaenger,
                 [](const IPositionEntry& position) { return GetStuecke(position, &Y_StueckStatus::IsUebergeben); });
  return TakeAlles(*vorgaenger, geaendert, auftraege);
}

void Y_Vertrag::Fields(Y_Fields& f) {
  Y_Beleg::Fields(f);
  const int version = f.Version(ClassName(), 3);
  // Version 2 had one more id here; it is read and dropped so that the fields after it are found
  // in their place.
  if (X_Id ungenutzt; version == 2) f({}, ungenutzt);
  bool present = true;
  f({}, present);
  // What is read goes into a fresh account. If the record has none, the next call of
  // GetVertragsKontoDaten makes one.
  if (f.IsLoading()) m_konto = nullptr;
  if (present) f({}, *GetVertragsKontoDaten());
}

bool Y_Vertrag::BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const {
  return Y_Beleg::BaseDataToExchangeItem(item, info) &&
         YAddObject(item, L"vertragskonto", *GetVertragsKontoDaten(), info);
}

// The account first: the base may have to derive the statuses anew.
bool Y_Vertrag::BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) {
  const Y_ExchangeItemClass* konto = YRequiredClass(item, L"vertragskonto");
  if (!konto) return false;
  // Empties the due dates, so that one missing in the item is computed and no old one remains.
  GetVertragsKontoDaten()->Reset();
  return m_konto->FromExchangeItem(konto, info) && Y_Beleg::BaseDataFromExchangeItem(item, info);
}

void Y_Vertrag::CopyBaseDataFrom(const Y_Beleg& other) {
  Y_Beleg::CopyBaseDataFrom(other);
  // The other document must be a contract. The copy belongs to this one, whose sum it then bills.
  m_konto = other.GetVertrag()->GetVertragsKontoDaten()->CreateCopy(this);
}
