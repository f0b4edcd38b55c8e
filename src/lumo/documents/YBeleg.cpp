// What a document is and has: its values, its parts, what it asks its process and the host for, and its copies.
#include "lumo/documents/YBeleg.h"

#include "lumo/agreements/YGeaendertePositionen.h"
#include "lumo/agreements/YGeaenderteZuAbschlaege.h"
#include "lumo/documents/YBelegArten.h"
#include "lumo/documents/YBelegFactory.h"
#include "lumo/documents/YBelegTeil.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YBelegBackup.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/production/YKonstruktionsAnforderung.h"
#include "lumo/totals/YRundungsAusgleich.h"
#include "lumo/totalstable/ISumTabEntry.h"
#include "lumo/totalstable/YBruttoSummenEntry.h"
#include "lumo/totalstable/YMwstSummenEntry.h"
#include "lumo/totalstable/YNettoSummenEntry.h"
#include "lumo/totalstable/YPositionsSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/appfw/YRTFTextHelper.h"
#include "platform/appfw/YSettings.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YExportSettings.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YEntlasse.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YFileName.h"
#include "platform/core/YValidator.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YFormatContext.h"
#include "platform/trade/YSatzWeg.h"
#include "platform/trade/YStammdaten.h"

namespace {
using enum Y_BelegEigenart;

// Lets a setter that has to answer bool consist of one line. It cannot refuse a value.
template <class Value>
bool Assign(Value& field, const Value& value) {
  field = value;
  return true;
}

// Null is refused and leaves the present part in place. Otherwise the old part goes to YEntlasse
// instead of being deleted here.
template <class Part>
bool Replace(std::unique_ptr<Part>& own, std::unique_ptr<Part> part) {
  if (!part) return false;
  YEntlasse(std::exchange(own, std::move(part)));  // a host goes on with what it has given
  return true;
}

// A document without a text has an empty one; who asks for its archive hears that there is none.
bool ReadText(const Y_MultiLanguageRTFText& texte, const Y_LStringW& sprache, IRTFStream& text, Y_Error& error) {
  return texte.IsEmpty() || YReadText(texte, sprache, text, error);
}

// A table without the line in question counts as an amount of zero.
Y_Currency EndBetrag(const ISumTabEntry* zeile, Y_LumoAnsicht ansicht) {
  return zeile ? zeile->GetEndBetrag(ansicht) : Y_Currency();
}
}  // namespace

// Sets just the kind and the process. The id, today's dates and the default schemas come from the
// other constructor, which makes a new document.
Y_Beleg::Y_Beleg(Y_VkVorgang* vorgang, const Y_AtVKBelegArt& art)
    : m_art(Y_BelegArtInfo::Get(art)), m_vorgang(vorgang) {}

// No process is given here, so the getters below have to cope with a null m_vorgang.
Y_Beleg::Y_Beleg(const Y_ID& kid, const Y_AtVKBelegArt& art) : m_art(Y_BelegArtInfo::Get(art)) {
  m_kid = kid;
  m_erfassungsDatum = m_belegDatum = Y_Date::GetCurrentDate();
  BeginStatus();
  m_posTextSchemaId = Y_UC_PosTextSchema::GetSystemPosTextSchemaID();
  m_belegTextSchemaId = Y_UC_BelegTextSchema::GetSystemBelegTextSchemaID();
  // This id stands for "no entry", in contrast to an id that was never set.
  m_erloesKontoId = m_kostenStelleId = Y_KidFactory::GetKidKeinenEintrag();
  m_einsatzEmpfehlung.Reset();
  m_waermeschutz = Y_Menge(Y_KonstruktionsAnforderung::GetWaermeschutzEinheit());

  Y_BelegTerminListe termine;
  // The kind decides which dates a document has. The VerkaufsPreisTermin starts with the document
  // date, which therefore has to be set further up; the others start without a value.
  for (const AT_BelegTermin termin : m_art.termine)
    termine.AddTail(termin == AT_BelegTermin::VerkaufsPreisTermin
                        ? Y_BelegTerminFactory::CreateVerkaufsPreisTermin(m_belegDatum.GetValue())
                        : Y_BelegTermin(termin));
  SetPlanungsDatenIntern(termine);
  if (m_art.Has(MitActivity)) m_activities.SetActivityStatus(Y_ActivityStatus(Y_ActivityStatus::MaterialOptimierung));
  // Such modes change later updates: with OhneBelegUpdate, AktualisiereAlles leaves the lines
  // alone.
  if (m_art.posTabModes) YGetTeil(m_posTab, this)->SetStaticMode(m_art.posTabModes);
}

// Defined here, where the headers of the parts are included, because a unique_ptr needs the
// complete type to delete what it holds.
Y_Beleg::~Y_Beleg() = default;

// ---- Kind

Y_AtVKBelegArt Y_Beleg::GetBelegArt() const { return m_art.art; }
bool Y_Beleg::Supports(Y_BelegFeature feature) const { return m_art.features.Has(feature); }
bool Y_Beleg::Supports(const Y_LStringW& entryClassName) const { return m_art.entries.pFindText(entryClassName); }
// Matches the constructor, which gives exactly these kinds that activity.
bool Y_Beleg::SupportsActivityStatus(int activity) const {
  return activity == Y_ActivityStatus::MaterialOptimierung && m_art.Has(MitActivity);
}

bool Y_Beleg::Verboten(Y_SourceLocation where) { return YForbiddenCall(where); }

// For callers that cannot go on without the feature: a missing one is reported to the user with
// the name of the kind.
bool Y_Beleg::Require(Y_BelegFeature feature) const {
  return Supports(feature) || YReportError(L"ERF_ERR_FEATURE_NOT_SUPPORTED_BY_BELEGART", {m_art.art.GetT()});
}

// ---- Its process

IWorkSpace* Y_Beleg::GetWorkSpaceIntern() const { return m_vorgang ? m_vorgang->GetWorkSpace() : nullptr; }
// A document can exist outside a process. The getters of this section then answer with an empty
// value, so callers need no check of their own.
Y_LStringW Y_Beleg::GetVorgangsNr() const { return m_vorgang ? m_vorgang->GetVorgangsNummer() : Y_LStringW(); }
X_Id Y_Beleg::GetVorgangsGpId() const { return m_vorgang ? m_vorgang->GetGpId() : X_Id(); }
Y_LStringW Y_Beleg::GetVorgangsGpUmstId() const { return m_vorgang ? m_vorgang->GetKundenUmstId() : Y_LStringW(); }
Y_LStringW Y_Beleg::GetVorgangsGpNummer() const { return GetVorgangsGpInfo(false).GetNr(); }
Y_LStringW Y_Beleg::GetVorgangsGpNummerIntern() const { return GetVorgangsGpInfo(false).GetNrIntern(); }
bool Y_Beleg::HasProjectDir() const { return m_vorgang && m_vorgang->HasProjectDir(); }
Y_FileName Y_Beleg::GetProjectDirFolder() const { return m_vorgang ? m_vorgang->GetProjectDirFolder() : Y_FileName(); }
const IUser* Y_Beleg::GetLastBearbeiter() const {
  return m_vorgang ? m_vorgang->GetLastBearbeiterForBeleg(this) : nullptr;
}

const Y_QuendObjInfo& Y_Beleg::GetVorgangsGpInfo(bool reload) const {
  // The method returns a reference, so the empty answer has to outlive the call.
  static const Y_QuendObjInfo keine;
  return m_vorgang ? m_vorgang->GetGpInfo(reload) : keine;
}

Y_DateTime Y_Beleg::GetAenderungsTimeStamp() const {
  // Without a process the current time is returned, so two calls can differ.
  return m_vorgang ? m_vorgang->GetAenderungsDatumForBeleg(this) : Y_DateTime::GetActualDateTime();
}

// ---- Region

const IRegionalschema* Y_Beleg::GetGpRegschema() const { return m_vorgang ? m_vorgang->GetGpRegschema() : nullptr; }
const IRegionalschema* Y_Beleg::GetMandantenRegschema() const {
  return m_vorgang ? m_vorgang->GetMandantenRegschema() : nullptr;
}
Y_LStringW Y_Beleg::GetGpIsoSprachCode() const { return m_vorgang ? m_vorgang->GetGpIsoSprachCode() : Y_LStringW(); }
Y_LStringW Y_Beleg::GetMandantenIsoSprachCode() const {
  return m_vorgang ? m_vorgang->GetMandantenIsoSprachCode() : Y_LStringW();
}

// This method and the next three choose by the same rule, so scheme, currency and language of one
// view fit together.
const IRegionalschema* Y_Beleg::GetRegschema(Y_LumoAnsicht ansicht) const {
  return ansicht.IsMandantActive() ? GetMandantenRegschema() : GetGpRegschema();
}
const Y_Waehrung& Y_Beleg::GetWaehrung(Y_LumoAnsicht ansicht) const {
  // The currencies are values of the document itself and are known without a process, unlike the
  // schemes and languages.
  return ansicht.IsMandantActive() ? m_mandantenWaehrung : m_gpWaehrung;
}
Y_LStringW Y_Beleg::GetIsoSprachCode(Y_LumoAnsicht ansicht) const {
  return ansicht.IsMandantActive() ? GetMandantenIsoSprachCode() : GetGpIsoSprachCode();
}
Y_FormatContext Y_Beleg::GetFormatContext(Y_LumoAnsicht ansicht) const {
  return {GetRegschema(ansicht), GetIsoSprachCode(ansicht)};
}

// ---- Other documents

IBeleg* Y_Beleg::FindBeleg(const X_Id& kid) const {
  // A null id is sorted out before ToKid. Unknown and damaged documents also end in nullptr, so
  // callers have one case to handle.
  IBeleg* const beleg = m_vorgang && !kid.IsNull() ? m_vorgang->GetBeleg(kid.ToKid()) : nullptr;
  return beleg && YIsIntakt(*beleg, NoError()) ? beleg : nullptr;  // it was reported when it was read
}
// Takes the short entry from the process and, unlike FindBeleg, does not check whether the
// document is intact.
std::unique_ptr<Y_ShortBelegListEntry> Y_Beleg::FindShortBeleg(const X_Id& kid) const {
  return m_vorgang && !kid.IsNull() ? m_vorgang->GetShortBelegRef(kid.ToKid()) : nullptr;
}
std::unique_ptr<Y_ShortBelegListEntry> Y_Beleg::GetShortReferenzBelegRef() const {
  return FindShortBeleg(GetReferenzBelegId());
}
std::unique_ptr<Y_ShortBelegListEntry> Y_Beleg::GetShortVorgaengerBelegRef() const {
  return FindShortBeleg(m_vorgaengerId);
}

bool Y_Beleg::HasHauptAuftragRef() const { return m_vorgang && m_vorgang->ContainsHauptAuftrag(); }
Y_HauptAuftrag* Y_Beleg::GetRefHauptAuftrag() { return HasHauptAuftragRef() ? m_vorgang->GetHauptAuftrag() : nullptr; }
const Y_HauptAuftrag* Y_Beleg::GetRefHauptAuftrag() const { return const_cast<Y_Beleg*>(this)->GetRefHauptAuftrag(); }

X_Id Y_Beleg::GetRefHauptAuftragId() const {
  if (!HasHauptAuftragRef()) return {};
  for (const Y_Ref1To1Beleg* ref : m_vorgang->GetConstStatusIterator())  // which need not read the document
    if (ref->GetBelegArt().IstHauptAuftrag()) return ref->GetKid();
  // Reached when the process claims to have a main order but no entry of that kind is listed.
  return {};
}

void Y_Beleg::AddVorgaengerId(const X_Id& kid) {
  if (!kid.IsNull()) m_vorgaengerIds.Add(kid.ToKid());
}

// The reference replaces all predecessor ids, not just the former reference. A null id thus leaves
// the set empty.
void Y_Beleg::SetReferenzBelegId(const X_Id& kid) {
  if (!m_art.Has(MitReferenz)) {
    Verboten();
    return;
  }
  m_referenzId = kid;
  m_vorgaengerIds.RemoveAll();
  AddVorgaengerId(kid);
}

void Y_Beleg::SetVorgaengerBelegId(const X_Id&) { Verboten(); }

// Adds to the given set without emptying it, so a caller can collect over several calls. The
// answer is true even if nothing was found; it is false just without a process.
bool Y_Beleg::SearchNachfolger(Y_Kid_Set& belege, bool (*isNachfolgerArt)(const Y_AtVKBelegArt& art),
                               bool nurDenErsten) const {
  if (!m_vorgang) return false;
  for (Y_Ref1To1Beleg* ref : m_vorgang->GetStatusIterator()) {
    // The kind is compared first, so that entries of other kinds are never asked for their
    // predecessor.
    if (!isNachfolgerArt(ref->GetBelegArt()) || !ref->IsBelegMyVorgaengerBeleg(this)) continue;
    belege.Add(ref->GetKid());
    // With three successors and nurDenErsten set, one id is added: enough for a caller that asks
    // whether there are any.
    if (nurDenErsten) break;
  }
  return true;
}

// These two are told to the user, but no reason to stop a transfer.
bool Y_Beleg::AddTransferBelegNote(const IBeleg*) {
  Verboten();
  return true;
}

bool Y_Beleg::AddTransferBelegNoteToBezeichnung(const IBeleg*) {
  Verboten();
  return true;
}

// ---- Master data

bool Y_Beleg::HasPosTextSchema() const { return m_posTextSchemaId != Y_KidFactory::GetKidKeinenEintrag(); }
bool Y_Beleg::HasBelegTextSchema() const { return m_belegTextSchemaId != Y_KidFactory::GetKidKeinenEintrag(); }
const IPosTextSchema* Y_Beleg::GetPosTextSchema() const {
  return YGetStdPosTextSchemaServer().GetEntry(m_posTextSchemaId);
}
const IBelegTextSchema* Y_Beleg::GetBelegTextSchema() const {
  return YGetStdBelegTextSchemaServer().GetEntry(m_belegTextSchemaId);
}
const IErloesKonto* Y_Beleg::GetDefaultErloesKonto() const {
  return YGetErloesKontenServer().GetEntry(m_erloesKontoId);
}
const IFIBUKostenStelle* Y_Beleg::GetDefaultFIBUKostenStelle() const {
  return YGetFIBUKostenStelleServer().GetEntry(m_kostenStelleId);
}
Y_ID Y_Beleg::GetDefaultErloesKontoId() const { return YKidOderKeine(YGetErloesKontenServer(), m_erloesKontoId); }
Y_ID Y_Beleg::GetDefaultFIBUKostenStelleId() const {
  return YKidOderKeine(YGetFIBUKostenStelleServer(), m_kostenStelleId);
}
const IVertriebsGebiet* Y_Beleg::GetVertriebsGebiet() const {
  return YGetVertriebsGebietServer().GetEntry(m_vertriebsGebietId.ToKid());
}
const IUser* Y_Beleg::GetBearbeiter() const { return YGetSettings().GetUserManager().GetUser(m_bearbeiterId); }

// The name is kept beside the id, so it can be shown without asking the user manager.
void Y_Beleg::SetBearbeiter(const IUser& user) {
  m_bearbeiterId = user.GetKid();
  m_bearbeiterName = user.GetName();
}

// ---- Numbers, texts and settings

bool Y_Beleg::GetBelegNummer(Y_Nummernkreis& nummer) const { return Assign(nummer, m_nummer); }
std::unique_ptr<Y_Validator> Y_Beleg::CreateNkValidator(bool) const { return m_nummer.CreateValidator(); }

// The parts of the text are stored with a bar between them. With the separator ", " a stored
// "Haus|Garten" is returned as "Haus, Garten"; the stored text itself stays as it is.
Y_LStringW Y_Beleg::GetBezeichnung(const Y_LStringW& separator) const {
  Y_LStringW text = m_bezeichnung;
  text.Replace(L"|", separator);
  return text;
}

void Y_Beleg::SetBezeichnung(const Y_LStringW& text, const Y_LStringW& separator) {
  m_bezeichnung = text;
  // The way back: "Haus, Garten" with ", " is stored as "Haus|Garten". An empty separator cannot
  // be searched for, so the text is then stored as given.
  if (!separator.IsEmpty()) m_bezeichnung.Replace(separator, L"|");
}

bool Y_Beleg::GetVorText(IRTFStream& text, Y_LumoAnsicht ansicht, Y_Error& error) const {
  return ReadText(m_vortext, GetTextSprache(ansicht), text, error);
}
bool Y_Beleg::GetNachText(IRTFStream& text, Y_LumoAnsicht ansicht, Y_Error& error) const {
  return ReadText(m_nachtext, GetTextSprache(ansicht), text, error);
}
bool Y_Beleg::GetVorText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht, Y_Error& error) const {
  return m_vortext.GetText(GetTextSprache(ansicht), text, error);
}
bool Y_Beleg::GetNachText(Y_ArchiveRef& text, Y_LumoAnsicht ansicht, Y_Error& error) const {
  return m_nachtext.GetText(GetTextSprache(ansicht), text, error);
}
// The view selects the language whose text is set, by the same GetTextSprache as in the getters,
// so a text is found again under the view it was set for.
bool Y_Beleg::SetVortext(Y_LumoAnsicht ansicht, const Y_ArchiveRef& text, Y_Error& error) {
  return m_vortext.SetText(GetTextSprache(ansicht), text, error);
}
bool Y_Beleg::SetNachtext(Y_LumoAnsicht ansicht, const Y_ArchiveRef& text, Y_Error& error) {
  return m_nachtext.SetText(GetTextSprache(ansicht), text, error);
}

// Replaces the texts of all languages at once, in contrast to SetVortext.
bool Y_Beleg::SetMultiLanguageVortext(const Y_MultiLanguageRTFText& text) { return Assign(m_vortext, text); }
bool Y_Beleg::SetMultiLanguageNachtext(const Y_MultiLanguageRTFText& text) { return Assign(m_nachtext, text); }
bool Y_Beleg::SetNotiz(const Y_SingleLanguageRTFText& notiz) { return Assign(m_notiz, notiz); }
bool Y_Beleg::SetItKontakte(const Y_ItKontaktListe& kontakte) { return Assign(m_itKontakte, kontakte); }
bool Y_Beleg::SetEinsatzEmpfehlungsDaten(const Y_EinsatzEmpfehlung& empfehlung) {
  return Assign(m_einsatzEmpfehlung, empfehlung);
}
bool Y_Beleg::SetWaermeschutzEmpfehlungsDaten(const Y_Menge& empfehlung) { return Assign(m_waermeschutz, empfehlung); }

Y_WindlastSettings Y_Beleg::GetWindlastAnforderungen() const {
  // The values are handed over by position, so their order has to match that of
  // Y_WindlastSettings.
  return {m_einsatzEmpfehlung.GetFenWindlastRand(), m_einsatzEmpfehlung.GetFenWindlastMitte(),
          m_einsatzEmpfehlung.GetTuerWindlastGeschuetzt(), m_einsatzEmpfehlung.GetTuerWindlastUngeschuetzt()};
}

Y_KonstruktionsAnforderung Y_Beleg::GetAnforderungsDaten(const Y_AtEinsatzBereich& bereich) const {
  Y_KonstruktionsAnforderung anforderung(true);
  // This value is the same for the whole document, while the other three depend on the area asked
  // for.
  anforderung.SetWaermeschutzWert(m_waermeschutz);
  anforderung.SetWindlastWert(m_einsatzEmpfehlung.GetWindlastWert(bereich));
  anforderung.SetLuftdurchlaessigkeitsWert(m_einsatzEmpfehlung.GetLuftdurchlaessigkeitsWert(bereich));
  anforderung.SetSchlagregenDichtheitsWert(m_einsatzEmpfehlung.GetSchlagregenDichtheitsWert(bereich));
  return anforderung;
}

// ---- Its tables and their sums

Y_PosTab* Y_Beleg::GetPositionsDaten() const { return YGetTeil(m_posTab, this); }
// These getters are const but hand out parts that can be changed. The methods below use the
// results without a null check.
Y_SumTab* Y_Beleg::GetSummenDaten() const { return YGetTeil(m_sumTab, this); }
Y_Zahlung* Y_Beleg::GetZahlungsDaten() const { return YGetTeil(m_zahlung, this); }
Y_BelegEinstellungen* Y_Beleg::GetEinstellungsDaten() const { return YGetTeil(m_einstellungen, this); }

bool Y_Beleg::SetPositionen(std::unique_ptr<Y_PosTab> positionen) {
  if (!positionen) return false;
  // After the swap the parameter holds the former table, which the new one takes over in the next
  // line. Before the first table there is nothing to take over.
  m_posTab.swap(positionen);
  if (positionen) m_posTab->TakePlaceOf(std::move(positionen));
  m_posTab->SetOwner(this);  // it may be a copy of another document's, as each of these
  return AktualisiereAlles();
}
// Must run while m_sumTab still holds the former table: deductions and the adjusted VAT line are
// read from there.
void Y_Beleg::FitNeueSummen(Y_SumTab& summen) {
  summen.SetOwner(this);
  summen.KeepNeueAbzuege(*GetSummenDaten());
  summen.AnswerFor(*GetSummenDaten());
  const auto isAngepasst = [](const ISumTabEntry* zeile) {
    const Y_MwstSummenEntry* const mwst = zeile->GetMwstSummenEntry();
    return mwst && mwst->IsAngepasst();
  };
  // The copy of an editor may be older than the cent that the document was given for the whole.
  if (std::ranges::any_of(*GetSummenDaten(), isAngepasst) && std::ranges::none_of(summen, isAngepasst))
    summen.RequestAusgleich();
}
bool Y_Beleg::SetSummen(std::unique_ptr<Y_SumTab> summen) {
  // Rows are compared by id before the exchange, as the removed ones are found only in the former
  // table. Outside a process this check is left out.
  if (summen && m_vorgang)
    for (const ISumTabEntry* zeile : *GetSummenDaten())
      if (!summen->pFindKey(zeile->GetKid())) YCheckBerechnetesEntfernt(*zeile, *this);
  if (summen) FitNeueSummen(*summen);
  // A null table makes Replace answer false, and nothing is recalculated.
  return Replace(m_sumTab, std::move(summen)) && AktualisiereSummenUndZahlung();
}
// For a table that must not be null. Rows that have disappeared are not checked here, unlike in
// SetSummen.
bool Y_Beleg::RenewSummen(std::unique_ptr<Y_SumTab> summen) {
  FitNeueSummen(*summen);
  YErsetze(m_sumTab, std::move(summen));
  return AktualisiereSummenUndZahlung();
}
bool Y_Beleg::SetZahlungsDaten(std::unique_ptr<Y_Zahlung> zahlung) {
  if (zahlung) zahlung->SetBeleg(this);
  return Replace(m_zahlung, std::move(zahlung)) && AktualisiereZahlungsDaten();
}
// Sets no owner, so the payment has to be made for this document already.
bool Y_Beleg::RenewZahlung(std::unique_ptr<Y_Zahlung> zahlung) {
  YErsetze(m_zahlung, std::move(zahlung));
  return AktualisiereZahlungsDaten();
}
// Unlike the other parts, new settings start no recalculation.
bool Y_Beleg::SetEinstellungen(std::unique_ptr<Y_BelegEinstellungen> einstellungen) {
  if (einstellungen) einstellungen->SetOwner(this);
  return Replace(m_einstellungen, std::move(einstellungen));
}

bool Y_Beleg::SetPositionen(std::unique_ptr<Y_PosTab> positionen, const Y_ObjektKalkulationSettings& settings) {
  // Settings of another version are refused before anything is changed.
  if (!positionen || !m_objektKalkulation.DoesVersionMatch(settings)) return false;
  // Stored first, because SetPositionen recalculates at once.
  m_objektKalkulation = settings;
  return SetPositionen(std::move(positionen));
}

// Goes from the lines to the sums, then to the payment and the states, each step building on the
// one before. A failure in the lines is remembered but does not stop the sums, whereas failed sums
// leave the states uncounted. YCheckBerechnetes runs in either case.
bool IBeleg::AktualisiereAlles() {
  Y_PosTab& zeilen = *GetPositionsDaten();
  const bool ok = zeilen.IsStaticModeSet(Y_PosTab::OhneBelegUpdate) || zeilen.AktualisiereAlles();
  const bool aktuell = AktualisiereSummenUndZahlung() && AktualisiereStatusDaten();
  YCheckBerechnetes(*this);
  return aktuell && ok;
}

bool Y_Beleg::AktualisiereSummenDaten() {
  Y_Error error;
  Y_SumTab& summen = *GetSummenDaten();
  if (!summen.UpdatePositionsSummen(GetPositionsDaten(), error)) return YReportError(error);
  // Without a request from FitNeueSummen or elsewhere, the sums stay as they were calculated.
  if (!summen.TakeAusgleichRequest()) return true;
  const Y_BruttoSummenEntry* const brutto = summen.FindBruttoSummenEntry();
  // A gross sum rounded in one of the two views is enough to count as chosen.
  const bool gewaehlt =
      brutto && std::ranges::any_of(y_beideAnsichten, [&](auto ansicht) { return brutto->IsGerundet(ansicht); });
  return gewaehlt || YGleicheRundungAus(*this);  // a sum that somebody has just chosen stays
}

bool Y_Beleg::AktualisiereZahlungsDaten() { return GetZahlungsDaten()->UpdateZahlungsSummen(GetSummenDaten()); }

// Kinds without sums answer zero before a table is asked for. The three methods below do the same.
Y_Currency Y_Beleg::GetBelegSumme(Y_LumoAnsicht ansicht) const {
  return m_art.Has(OhneSummen) ? Y_Currency() : GetZahlungsDaten()->GetZuZahlenderBetrag(ansicht);
}
Y_Currency Y_Beleg::GetBelegNettoSumme(Y_LumoAnsicht ansicht) const {
  return EndBetrag(m_art.Has(OhneSummen) ? nullptr : GetSummenDaten()->FindNettoSummenEntry(), ansicht);
}
Y_Currency Y_Beleg::GetBelegBruttoSumme(Y_LumoAnsicht ansicht) const {
  return EndBetrag(m_art.Has(OhneSummen) ? nullptr : GetSummenDaten()->FindBruttoSummenEntry(), ansicht);
}
Y_Currency Y_Beleg::GetBelegPositionsSumme(Y_LumoAnsicht ansicht) const {
  return EndBetrag(m_art.Has(OhneSummen) ? nullptr : GetSummenDaten()->FindPositionsSummenEntry(), ansicht);
}

// ---- Snapshots and copies

bool Y_Beleg::Backup() {
  Y_BelegBackup backup;
  const bool hasLegacyTermine = m_hasLegacyTermine;
  const bool gesichert = backup.Backup(this);
  m_hasLegacyTermine = hasLegacyTermine;  // nothing was saved, so the host does not know them yet
  if (!gesichert) return false;
  // Assigned after the snapshot was taken, so the snapshot still contains the previous backup.
  // That makes backups nest: after two of them, the first Restore brings back the second state
  // together with the backup of the first.
  m_backup = backup.GetBackupData();
  // Dates and free fields are kept apart from the archive, one entry per backup, so this list
  // grows and shrinks in step with the nesting.
  m_backupBeimHost.push_back({m_planung, m_freieFelder, m_hasPlanung, m_hasFreieFelder});
  return true;
}

bool Y_Beleg::Restore() {
  if (!HasBackup() || !Y_BelegBackup(m_backup.ToKArchiveSC()).Restore(this)) return false;
  if (m_backupBeimHost.empty()) return true;  // it was made before the document was read
  // A reference into the list, so pop_back may come only after its last use.
  const BeimHost& vorher = m_backupBeimHost.back();
  m_planung = vorher.Planung;
  m_freieFelder = vorher.FreieFelder;
  m_hasFreieFelder = vorher.HasFreieFelder;
  m_hasPlanung = vorher.HasPlanung;
  if (!m_hasPlanung) m_planungBeimHost.clear();
  m_backupBeimHost.pop_back();  // the record has the backup before this one
  return true;
}

// Creates an empty document of the same class and takes over no values; CreateCopy does that.
std::unique_ptr<IBeleg> Y_Beleg::Clone() const { return Y_BelegFactory::CreateBelegByClassName(ClassName()); }

std::unique_ptr<IBeleg> Y_Beleg::CreateCopy(Y_VkVorgang* owner) const {
  // Without an owner the copy belongs to the process of the original.
  std::unique_ptr<IBeleg> copy = Y_BelegFactory::CreateBelegByClassName(owner ? owner : m_vorgang, ClassName());
  static_cast<Y_Beleg&>(*copy).CopyBaseDataFrom(*this);
  return copy;
}

bool Y_Beleg::CopyFrom(const IBeleg* other) {
  // Otherwise the parts would be replaced by copies of themselves.
  if (other == this) return true;
  if (!other || other->GetBelegArt() != GetBelegArt()) return false;
  // Remembered because the copied values bring the id of the other document with them. KeepId puts
  // this one back.
  const Y_ID kid = m_kid;
  if (other->GetKid() != kid) {  // by whose id the host knows its dates and free fields
    const Y_AnswerScope answers;
    // The results of the two calls are dropped. What matters is that the other document fetches
    // its data while it can still be asked for under its own id.
    other->GetPlanungsDaten(false);
    other->GetFreieFeldDaten(false);
    answers.AreCompleteOrReport();  // a copy without them is made all the same
  }
  CopyBaseDataFrom(static_cast<const Y_Beleg&>(*other));
  KeepId(kid);
  return true;
}

// A pointer to the process is not enough: the process must also list the document under its id.
bool Y_Beleg::IsInVorgang() const { return m_vorgang && m_kid.IsValid() && m_vorgang->GetShortBelegRef(m_kid); }

void Y_Beleg::KeepId(const Y_ID& kid) {
  // With an unchanged id the backup stays usable. Otherwise it is dropped, as it belongs to the
  // document under its former id.
  if (std::exchange(m_kid, kid) == kid) return;
  ClearBackup();
  m_planungBeimHost = {Y_BelegPlanung()};  // it knows the dates of the other, and none of these under this id
}

// Takes over amounts as they are and recalculates nothing, so the copy shows the same sums as the
// original.
void Y_Beleg::CopyBaseDataFrom(const Y_Beleg& other) {
  Y_BelegWerte::operator=(other);
  // A part that the other document has not created yet stays null here, too. Each copy gets this
  // document as its owner.
  const auto copy = [this](const auto& part) { return part ? part->CreateCopy(this) : nullptr; };
  m_einstellungen = copy(other.m_einstellungen);
  YErsetze(m_posTab, copy(other.m_posTab));
  // Sums and payment are fetched through the getters instead of the members, so they are copied
  // even if nobody has asked the other document for them before.
  YErsetze(m_sumTab, other.GetSummenDaten()->CreateExactCopy(this));
  YErsetze(m_zahlung, other.GetZahlungsDaten()->CreateCopy(this));
}
