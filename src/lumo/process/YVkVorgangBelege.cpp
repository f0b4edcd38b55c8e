// The process and its documents: finding, changing and saving them.
#include "lumo/documents/YBelegListe.h"
#include "lumo/documents/YInTransferBeleg.h"
#include "lumo/documents/YKettenBeleg.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/documents/YVergebeneFestbetraege.h"
#include "lumo/process/YStorableBeleg.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/appfw/YSettings.h"
#include "platform/core/YAnswerScope.h"
#include "platform/store/IWorkSpace.h"
#include "platform/trade/IMandant.h"

namespace {
using Ref = Y_Ref1To1Beleg;

template <class Test>
Ref* FindRef(const Y_VkVorgang& vorgang, Test test) {
  for (Ref* ref : vorgang.GetStatusIterator())
    if (test(*ref)) return ref;
  return nullptr;
}

auto HasKid(const Y_ID& kid) {
  return [&](const Ref& ref) { return ref.GetKid() == kid; };
}

auto HasNummer(const Y_LStringW& nummer, const Y_AtVKBelegArt& art) {
  return [&](const Ref& ref) { return ref.GetBelegArt() == art && ref.GetBelegNummer().CompareNoCase(nummer) == 0; };
}

std::unique_ptr<Y_ShortBelegListEntry> ShortEntryOf(const Ref* ref) {
  if (!ref) return nullptr;
  return std::make_unique<Y_ShortBelegListEntry>(ref->GetKid(), ref->GetBelegNummer(), ref->GetBelegArt());
}

Ref* FindTransferRef(const Y_VkVorgang& vorgang, auto test) {
  return FindRef(vorgang, [&](Ref& ref) { return ref.GetBelegArt().IsValidTransferBeleg() && test(ref); });
}

Y_TransferBeleg* FindTransferBeleg(const Y_VkVorgang& vorgang, auto test) {
  Ref* const found = FindTransferRef(vorgang, test);
  IBeleg* const beleg = found ? found->GetObj(&vorgang) : nullptr;
  return beleg ? beleg->GetTransferBeleg() : nullptr;
}

IBeleg* FindReadable(const Y_VkVorgang& vorgang, const Y_AtVKBelegArt& art) {
  Ref* const found = FindRef(vorgang, [&](Ref& ref) { return ref.GetBelegArt() == art && ref.GetObj(&vorgang); });
  return found ? found->GetObj(&vorgang) : nullptr;
}

Y_AtVorgangAbrechnungsArt GetStdAbrechnungsArt() {
  const IMandant* const mandant = YGetMandantenServer().GetMandant();
  if (!mandant || mandant->GetAbrechnungsArt().IsEmpty()) return Y_AtVorgangAbrechnungsArt::SingleGp();
  return mandant->GetAbrechnungsArt();
}

// What was tendered or received took its defaults before it was filled, and a copy has those of its original.
bool HasDefaults(const IBeleg& beleg) {
  const Y_SumTab* const summen = beleg.GetSummenDaten();
  return beleg.IsLeistungsVerzeichnis() || beleg.IsInTransferBeleg() || (summen && summen->FindNettoSummenEntry());
}
}  // namespace

// ---- Finding

IBeleg* Y_VkVorgang::GetBeleg(const Y_ID& kid) const { return m_belege.pFindKey(kid); }

IBeleg* Y_VkVorgang::GetIntactBeleg(const Y_ID& kid, Y_Error& error) const {
  Ref* const ref = FindRef(*this, HasKid(kid));
  IBeleg* const beleg = ref ? ref->GetObj(this) : nullptr;
  if (beleg && !ref->IsDamaged()) return beleg;
  error.AddTailErrKey(beleg ? Y_LStringW(L"ERF_ERR_BELEGDATA_CORRUPT") : L"ERR_LUMO_SELBELEG_NOT_FOUND",
                      {ref ? ref->GetBelegNummer() : kid.ToString()});
  return nullptr;
}

IBeleg* Y_VkVorgang::GetBelegByBelegNr(const Y_LStringW& nummer, const Y_AtVKBelegArt& art) const {
  Ref* const ref = FindRef(*this, HasNummer(nummer, art));
  return ref ? ref->GetObj(this) : nullptr;
}

Y_TransferBeleg* Y_VkVorgang::GetTransferBeleg(const Y_ID& kid) const { return FindTransferBeleg(*this, HasKid(kid)); }

Y_TransferBeleg* Y_VkVorgang::GetTransferBelegByBelegNr(const Y_LStringW& nummer) const {
  return FindTransferBeleg(*this, [&](const Ref& ref) { return ref.GetBelegNummer().CompareNoCase(nummer) == 0; });
}

Y_HauptAuftrag* Y_VkVorgang::GetHauptAuftrag() const {
  IBeleg* const beleg = FindReadable(*this, Y_AtVKBelegArt::HauptAuftrag());
  return beleg ? beleg->GetHauptAuftrag() : nullptr;
}

Y_LvAbrechnung* Y_VkVorgang::GetLvAbrechnung() const {
  IBeleg* const beleg = FindReadable(*this, Y_AtVKBelegArt::LvAbrechnung());
  return beleg ? beleg->GetLvAbrechnung() : nullptr;
}

std::unique_ptr<Y_ShortBelegListEntry> Y_VkVorgang::GetShortBelegRef(const Y_ID& kid) const {
  return ShortEntryOf(FindRef(*this, HasKid(kid)));
}

std::unique_ptr<Y_ShortBelegListEntry> Y_VkVorgang::GetShortBelegRefByBelegNr(const Y_LStringW& nummer,
                                                                              const Y_AtVKBelegArt& art) const {
  return ShortEntryOf(FindRef(*this, HasNummer(nummer, art)));
}

int Y_VkVorgang::GetCountBelegeOfType(const Y_AtVKBelegArt& art) const {
  int count = 0;
  for (const Ref* ref : GetStatusIterator()) count += ref->GetBelegArt() == art;
  return count;
}

bool Y_VkVorgang::ContainsGpAssignment(const Y_ID& gp) const {
  return FindRef(*this, [&](const Ref& ref) { return ref.GetGpId() == gp; });
}

bool Y_VkVorgang::ContainsMultipleGpAssignments() const {
  return FindRef(*this, [&](const Ref& ref) { return ref.GetGpId() != GetGpId().ToKid(); });
}

Y_DateTime Y_VkVorgang::GetAenderungsDatumForBeleg(const IBeleg* beleg) const {
  const X_DateTime stored = beleg ? m_belege.GetAenderungsDatumForBeleg(beleg->GetKid()) : X_DateTime();
  return stored.IsNull() ? Y_DateTime::GetActualDateTime() : stored.GetValue();
}

const IUser* Y_VkVorgang::GetLastBearbeiterForBeleg(const IBeleg* beleg) const {
  const X_Id user = beleg ? m_belege.GetLastBearbeiterForBeleg(beleg->GetKid()) : X_Id();
  return user.IsNull() ? nullptr : YGetSettings().GetUserManager().GetUser(user.ToKid());
}

// ---- Changing

Y_VorgangRef1ToNBelege& Y_VkVorgang::BelegeForChange() {
  if (!m_belege.IsChanged()) m_abrechnungsArtBefore = m_daten.abrechnungsArt;
  return m_belege;
}

bool Y_VkVorgang::NoteBelegeChanged() {
  m_stubDataAffected = true;
  return AktualisiereVorgangStatus();
}

bool Y_VkVorgang::InsertBeleg(std::unique_ptr<IBeleg> neu, bool doAfterInsert) {
  IBeleg* const beleg = neu.get();
  if (!beleg) return false;
  // A copy with its original's id: the next save would fail, and deleting it would delete the original.
  if (FindRef(*this, HasKid(beleg->GetKid()))) return YReportError(L"YSTORE_ERR_EXISTS", {beleg->GetBelegNummer()});
  doAfterInsert = doAfterInsert && !HasDefaults(*beleg);
  // Positions are priced and taxed as their document says, which it does not before it has its defaults.
  if (doAfterInsert && beleg->ContainsPositionen())
    return YReportError(L"ERR_LUMO_BELEG_VOR_EINFUEGEN_GEFUELLT", {beleg->GetBelegArt().GetT()});
  beleg->SetOwner(this);
  BelegeForChange().AddTail(std::move(neu));
  const bool hasDefaults = !doAfterInsert || beleg->DoAfterInsert();
  if (beleg->IsTransferBeleg() && m_daten.transferNummer.IsNull()) {
    m_daten.transferNummer = beleg->IsInTransferBeleg() ? beleg->GetInTransferBeleg()->GetTransferNummer()
                                                        : X_String(Y_VorgangManager::CreateVorgangTransferId(this));
  }
  if (beleg->IsHauptAuftrag()) m_daten.abrechnungsArt = GetStdAbrechnungsArt();
  return NoteBelegeChanged() && hasDefaults;
}

bool Y_VkVorgang::BindBeleg(const Y_ID& kid) {
  if (!m_belege.AddInitialBelegRef(kid)) return false;
  GetBeleg(kid);  // an id alone does not tell its kind, and who looks for an invoice would miss it
  return NoteBelegeChanged();
}

bool Y_VkVorgang::MarkUpdated(const Y_ID& kid, const IBeleg* beleg) {
  Y_ListPos pos;
  return beleg && m_belege.pFindKey(kid, pos) && BelegeForChange().UpdateAt(pos, beleg);
}

// The documents were changed in place: the list only has to name as many.
bool Y_VkVorgang::UpdateBelege(const Y_Kid_Array& kids, Y_BelegListe& belege) {
  for (int i = 0; i < kids.Anzahl(); ++i) {
    const Y_ID& kid = kids[std::size_t(i)];
    if (!belege.pElement(i) || !MarkUpdated(kid, GetBeleg(kid))) return false;
  }
  return NoteBelegeChanged();
}

bool Y_VkVorgang::DeleteBeleg(const Y_ID& kid) {
  Y_ListPos pos;
  const IBeleg* const beleg = m_belege.pFindKey(kid, pos);
  if (!beleg) return false;
  const bool istHauptAuftrag = beleg->IsHauptAuftrag();
  BelegeForChange().RemoveAt(pos);
  if (istHauptAuftrag) m_daten.abrechnungsArt = Y_AtVorgangAbrechnungsArt::SingleGp();
  return NoteBelegeChanged();
}

bool Y_VkVorgang::SetAbrechnungsArt(const Y_AtVorgangAbrechnungsArt& art) {
  m_daten.abrechnungsArt = art;
  return !m_hatHauptAuftrag || NoteBelegeChanged();
}

bool Y_VkVorgang::AktualisiereVorgangStatus() {
  m_hatHauptAuftrag = ContainsBelegOfType(Y_AtVKBelegArt::HauptAuftrag());
  m_hatLvAbrechnung = ContainsBelegOfType(Y_AtVKBelegArt::LvAbrechnung());
  m_hatLv = ContainsBelegOfType(Y_AtVKBelegArt::Lv());
  m_daten.statusVeraltet = true;
  return true;
}

// The rules ask each document about all others. Many can change before somebody wants to know.
const Y_VorgangStatus& Y_VkVorgang::GetVorgangStatus() const {
  using Regeln = Y_VorgangManager;
  Y_VorgangStatus& status = m_daten.status;
  if (!std::exchange(m_daten.statusVeraltet, false)) return status;
  status.SetEnableAngebotCreation(Regeln::CanEnableAngebotCreation(this));
  status.SetEnableAuftragCreation(Regeln::CanEnableAuftragCreation(this));
  status.SetEnableHauptAuftragCreation(Regeln::CanEnableHauptAuftragCreation(this));
  status.SetEnableLeistungsVerzeichnisCreation(Regeln::CanEnableLeistungsVerzeichnisCreation(this));
  status.SetEnableBetriebsAuftragCreation(Regeln::CanEnableBetriebsAuftragCreation(this));
  status.SetEnableLieferscheinCreation(Regeln::CanEnableLieferscheinCreation(this));
  status.SetEnableLvAbrechnungCreation(Regeln::CanEnableLvAbrechnungCreation(this));
  status.SetEnableAbschlagsZahlungCreation(Regeln::CanEnableAbschlagsZahlungCreation(this, false));
  status.SetEnablePosBezAbschlagsZahlungCreation(Regeln::CanEnableAbschlagsZahlungCreation(this, true));
  status.SetEnableTeilRechnungCreation(Regeln::CanEnableTeilRechnungCreation(this));
  status.SetEnableSchlussRechnungCreation(Regeln::CanEnableSchlussRechnungCreation(this));
  status.SetEnableBuergschaftsRechnungCreation(Regeln::CanEnableBuergschaftsRechnungCreation(this));
  status.SetEnableRechnungCreation(Regeln::CanEnableRechnungCreation(this));
  status.SetEnableGutschriftCreation(Regeln::CanEnableGutschriftCreation(this));
  status.SetEnableVertragCreation(Regeln::CanEnableVertragCreation(this));
  status.SetEnableAnfrageCreation(Regeln::CanEnableAnfrageCreation(this));
  status.SetEnableBestellungCreation(Regeln::CanEnableBestellungCreation(this));
  status.SetEnableAustauschBelegCreation(Regeln::CanEnableAustauschBelegCreation(this));
  return status;
}

// ---- Saving

bool Y_VkVorgang::Save() {
  IWorkSpace* const workSpace = GetWorkSpace();
  if (!workSpace || !workSpace->GetDatabase()) return YReportError(L"ERR_LUMO_VORGANG_OHNE_DATENBANK");
  Y_Error reasons;
  {
    const Y_ErrorHandlerCookie cookie(reasons);  // nobody is to read a message while the others wait for the database
    Y_Transaction transaction(*workSpace->GetDatabase());
    if (SaveChangesBelege() && workSpace->Update(*this) && transaction.Commit(reasons)) return true;
  }
  return YReportError(L"ERR_LUMO_VORGANG_NICHT_GESPEICHERT", {GetVorgangsNummer()}, reasons);
}

bool Y_VkVorgang::SaveChangesBelege() { return m_belege.SaveChanges(); }

bool Y_VkVorgang::RejectChangesBelege() {
  if (!m_belege.IsChanged()) return true;
  m_daten.abrechnungsArt = m_abrechnungsArtBefore.value_or(m_daten.abrechnungsArt);
  return m_belege.RejectChanges() && AktualisiereVorgangStatus();
}

bool Y_VkVorgang::Reload() { return GetWorkSpace() && GetWorkSpace()->Reload(*this); }

// Two main orders, or one beside orders that are not made from it: not all of them could be billed.
static bool KeepsNebeneinander(const Y_VkVorgang& own, const Y_VkVorgang& other, const Y_Kid_Set& keep) {
  for (const Ref* neuer : own.GetStatusIterator()) {
    if (!neuer->IsInserted() || !keep.Contains(neuer->GetKid())) continue;
    const Y_AtVKBelegArt art = neuer->GetBelegArt();
    const Ref* const anderer = FindRef(other, [&](const Ref& ref) {
      return !FindRef(own, HasKid(ref.GetKid())) && !(Y_VorgangManager::CanBeCreatedBeside(ref.GetBelegArt(), art) &&
                                                      Y_VorgangManager::CanBeCreatedBeside(art, ref.GetBelegArt()));
    });
    if (anderer)
      return YReportError(L"ERR_LUMO_BELEG_NICHT_DANEBEN", {neuer->GetBelegNummer(), anderer->GetBelegNummer()});
  }
  return true;
}

// The next save would refuse a document that somebody else has saved meanwhile, and all other changes with it.
static bool KeepsWasSichSpeichernLaesst(const Y_VkVorgang& own, const Y_VorgangRef1ToNBelege& belege,
                                        const Y_VkVorgang& other, const Y_VorgangRef1ToNBelege& andere,
                                        const Y_Kid_Set& keep) {
  for (const Y_ID& kid : keep) {
    Ref *const hier = belege.pFindStatus(kid), *const dort = andere.pFindStatus(kid);
    if (!hier || !hier->IsChanged() || hier->IsInserted() || (hier->IsDeleted() && !dort)) continue;
    if (!dort) return YReportError(L"ERR_LUMO_SELBELEG_NOT_FOUND", {hier->GetBelegNummer()});
    const Y_StorableBeleg *const eigener = hier->GetSrcObj(&own), *const neuester = dort->GetSrcObj(&other);
    if (!eigener || !neuester) return false;
    if (eigener->GetTimestamp() != neuester->GetTimestamp())
      return YReportError(L"ERR_LUMO_BELEG_INZWISCHEN_GEAENDERT", {hier->GetBelegNummer()});
  }
  return true;
}

// A takeover changes two documents. With only one of its sides, the same pieces could be billed once more, or never.
static bool KeepsWholeUebernahmen(const Y_VkVorgang& own, const Y_VkVorgang& other, const Y_Kid_Set& keep) {
  Y_Kid_Set kids(keep);
  for (const Ref* ref : own.GetStatusIterator())
    if (ref->IsRefObjectPresent()) kids.Add(ref->GetKid());
  for (const Ref* ref : other.GetStatusIterator())  // what was deleted here comes back
    if (!FindRef(own, HasKid(ref->GetKid()))) kids.Add(ref->GetKid());
  const auto findQuelle = [&](const Y_ID& kid) {  // one that was deleted here comes back, too
    const Ref* const hier = FindRef(own, HasKid(kid));
    return hier ? hier : FindRef(other, HasKid(kid));
  };
  for (const Y_ID& kid : kids) {
    const IBeleg* const belege[] = {FindRef(own, HasKid(kid)) ? own.GetBeleg(kid) : nullptr,
                                    FindRef(other, HasKid(kid)) ? other.GetBeleg(kid) : nullptr};
    const auto getStuecke = [&](int seite, const Y_ID& quelle) {
      return belege[seite] ? belege[seite]->GetAusVorgaengerUebernommenePosStkZahl(quelle) : 0;
    };
    for (const IBeleg* beleg : belege) {
      if (!beleg) continue;
      for (const Y_ID& quelle : beleg->GetVorgaengerBelegIds())
        if (const Ref* const von = keep.Contains(quelle) == keep.Contains(kid) ? nullptr : findQuelle(quelle);
            von && getStuecke(0, quelle) != getStuecke(1, quelle))
          return YReportError(L"ERR_LUMO_UEBERNAHME_HALB_BEHALTEN", {beleg->GetBelegNummer(), von->GetBelegNummer()});
    }
  }
  return true;
}

// The next link of a chain deducts the one that it follows. Of two that follow the same, one would never be deducted.
static bool KeepsKette(const Y_VkVorgang& own, const Y_VkVorgang& other, const Y_Kid_Set& keep) {
  for (const Y_ID& kid : keep) {
    const auto* const glied = FindRef(other, HasKid(kid)) ? nullptr : dynamic_cast<Y_KettenBeleg*>(own.GetBeleg(kid));
    if (!glied) continue;
    const Y_ID vorgaenger = glied->GetVorgaengerBelegId().ToKid();
    const Ref* const anderes = FindRef(other, [&](Ref& ref) {
      const Y_AtVKBelegArt art = ref.GetBelegArt();
      return (art.IstAbZahlung() || art.IstTeilRechnung() || art.IstSchlussRechnung()) &&
             !FindRef(own, HasKid(ref.GetKid())) && ref.IsBelegMyVorgaengerBeleg(vorgaenger, &other);
    });
    if (anderes) return YReportError(L"ERR_LUMO_KETTE_VERZWEIGT", {glied->GetBelegNummer(), anderes->GetBelegNummer()});
  }
  return true;
}

// Freight, say, that both have billed alone, from an order that neither of them has changed
static bool CheckFestbetraege(IBeleg& neuer) {
  const X_Id& herkunft = neuer.GetSummenDaten()->GetHerkunftsBelegId();
  const IBeleg* const vorgaenger = herkunft.IsNull() ? nullptr : neuer.GetVorgang()->GetBeleg(herkunft.ToKid());
  if (!vorgaenger) return true;
  YCheckVergebeneFestbetraege(*neuer.GetSummenDaten(), neuer, *vorgaenger);
  return neuer.AktualisiereSummenUndZahlung();
}

// The time stamp comes only with all of the other's documents, else the next save would drop what he has added.
bool Y_VkVorgang::ReloadByObject(const Y_VkVorgang* other, const Y_Kid_Set& keep) {
  if (!other) return false;
  if (other->IsDamaged()) return YReportError(L"ERR_LUMO_BELEGDATEN_KORRUPT", {other->GetVorgangsNummer()});
  if (other->GetTimestamp() == GetTimestamp()) return true;
  const Y_AnswerScope answers;  // a document that cannot be read just now may have taken the same pieces
  if (!KeepsWholeUebernahmen(*this, *other, keep) || !KeepsKette(*this, *other, keep) ||
      !KeepsNebeneinander(*this, *other, keep) ||
      !KeepsWasSichSpeichernLaesst(*this, m_belege, *other, other->m_belege, keep) || !answers.AreComplete())
    return false;
  if (!m_belege.ReloadByObject(this, &other->m_belege, keep)) return false;
  for (Ref* ref : GetStatusIterator())
    if (ref->IsInserted() && !CheckFestbetraege(*ref->GetObj(this))) return false;
  if (!answers.AreComplete()) return false;
  const Daten eigene = m_daten;
  other->CopyBaseDataTo(this, false);
  m_abrechnungsArtBefore = m_daten.abrechnungsArt;  // as stored
  // What came into the process with a kept document, or went with it, has to stay as well.
  const auto hauptAuftrag = Y_AtVKBelegArt::HauptAuftrag();
  if (ContainsBelegOfType(hauptAuftrag) != other->ContainsBelegOfType(hauptAuftrag))
    m_daten.abrechnungsArt = eigene.abrechnungsArt;
  if (m_daten.transferNummer.IsNull() && FindTransferRef(*this, [](Ref&) { return true; }))
    m_daten.transferNummer = eigene.transferNummer;
  SetTimestamp(other->GetTimestamp());
  SetModUser(other->GetModUser());
  return AktualisiereVorgangStatus();
}
