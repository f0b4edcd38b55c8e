/*
 * Keeps what the documents of a sales process share and tells it to others. Nearly all of it lies
 * in m_daten, so a copy takes it along in one assignment, while the documents hang on m_belege and
 * are copied one by one. Setters for number, title and editor also raise m_stubDataAffected, by
 * which the host's process list is known to be out of date. Master data are held as ids and looked
 * up at each request; free fields come from a service at first use and then stay in m_daten.
 */
#include "lumo/process/YVkVorgang.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/process/IVorgangVisitor.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/services/YLumoFreieFelderManager.h"
#include "lumo/services/YServiceCall.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YQuendIdentity.h"
#include "platform/appfw/YSettings.h"
#include "platform/appfw/YSubItem.h"
#include "platform/core/YValidator.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YFormatContext.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

// The other constructors delegate to this one, so that no process exists whose list of documents
// lacks its owner.
Y_VkVorgang::Y_VkVorgang(IWorkSpace* workSpace) : IStorable(workSpace), m_belege(workSpace) { m_belege.SetOwner(this); }
Y_VkVorgang::Y_VkVorgang(IWorkSpace* workSpace, const Y_LStringW& className) : Y_VkVorgang(workSpace) {
  m_daten.className = className;
}
// Sets only the number itself: the number range stays empty and the stub flag stays down, unlike
// with SetVorgangsNummer.
Y_VkVorgang::Y_VkVorgang(const Y_LStringW& nummer) : Y_VkVorgang() { m_daten.nummer = nummer; }
Y_VkVorgang::Y_VkVorgang(const Y_ID& kid) : Y_VkVorgang() { SetKid(kid); }
Y_VkVorgang::~Y_VkVorgang() = default;

// ---- Number, title and editor

bool Y_VkVorgang::GetVorgangsNummer(Y_Nummernkreis& nummernkreis) const {
  nummernkreis = m_daten.nummernkreis;
  return true;
}

// The number is held twice, in the range and on its own, and both must change together:
// GetVorgangsNummer() reads the second, the overload with a parameter hands out the first.
void Y_VkVorgang::SetVorgangsNummer(const Y_LStringW& nummer) {
  m_daten.nummernkreis.SetCurNummer(nummer);
  m_daten.nummer = nummer;
  m_stubDataAffected = true;
}

// Takes over the whole range first; the other overload then copies its current number into
// m_daten.nummer and raises the stub flag.
void Y_VkVorgang::SetVorgangsNummer(const Y_Nummernkreis& nummernkreis) {
  m_daten.nummernkreis = nummernkreis;
  SetVorgangsNummer(nummernkreis.GetCurNummer());
}

std::unique_ptr<Y_Validator> Y_VkVorgang::CreateNkValidator(bool) const {
  return m_daten.nummernkreis.CreateValidator();
}

// Works on a copy, so the stored title keeps its own line marks. With the separator ", " a stored
// "Dach|Keller" is returned as "Dach, Keller".
Y_LStringW Y_VkVorgang::GetBezeichnung(const Y_LStringW& separator) const {
  Y_LStringW text = m_daten.bezeichnung;
  text.Replace(GetNewLineText(), separator);
  return text;
}

void Y_VkVorgang::SetBezeichnung(const Y_LStringW& text, const Y_LStringW& separator) {
  m_daten.bezeichnung = text;
  // Without a separator the text is taken as it is, so lines in it must already be divided by
  // GetNewLineText().
  if (!separator.IsEmpty()) m_daten.bezeichnung.Replace(separator, GetNewLineText());
  m_stubDataAffected = true;
}

const IUser* Y_VkVorgang::GetBearbeiter() const { return YGetSettings().GetUserManager().GetUser(m_daten.bearbeiter); }

const IUser* Y_VkVorgang::GetLastBearbeiter() const {
  // A record without a last editor has a null id, which has to be sorted out before ToKid.
  return GetModUser().IsNull() ? nullptr : YGetSettings().GetUserManager().GetUser(GetModUser().ToKid());
}

void Y_VkVorgang::SetBearbeiter(const IUser& user) {
  m_daten.bearbeiter = user.GetKid();
  // The name is stored beside the id as it is at this moment; a later renaming of the user does
  // not reach it.
  m_daten.bearbeiterName = user.GetName();
  m_stubDataAffected = true;
}

// The VAT and discount settings carry switches that depend on the version. They are set here
// together with it, since a version changed alone would leave them at the rules of the old one.
void Y_VkVorgang::SetVersionNr(int version) {
  m_daten.version = version;
  m_daten.mwst.SetDoppelSupport(Y_VorgangManager::SupportsDoppelbesteuerung(version));
  m_daten.rabatt.SetWgRabSupport(Y_VorgangManager::SupportsWarenGruppenRabatt(version));
}

// ---- Master data

bool Y_VkVorgang::SetMandantenData(const IMandant* mandant, Y_Error& error) {
  // A missing company and a company without a scheme end in the same error. All checks come before
  // the assignment, so a failure leaves the former region in place.
  const IRegionalschema* const schema = mandant ? mandant->GetRegionalschema() : nullptr;
  if (!schema) return YFail(error, L"ERF_ERR_MANDANT_REGSCHEMA_MISSING_KEY");
  if (!schema->GetStdWaehrung()) return YFail(error, L"ERF_ERR_MANDANT_STDWAEHRUNG_MISSING_KEY");
  if (!schema->GetSprache()) return YFail(error, L"ERF_ERR_MANDANT_SPRACHE_MISSING_KEY");
  // Language and currency are copied by value: a later change of the scheme reaches them only
  // through another call, whereas GetMandantenRegschema looks the scheme up anew.
  m_daten.mandantRegion = {schema->GetKid(), schema->GetSprache()->GetIsoCode(), *schema->GetStdWaehrung()};
  return true;
}

void Y_VkVorgang::InitNachtragsTextListe() {
  // Without a current company the list stays as it was; otherwise it is replaced as a whole.
  if (const IMandant* mandant = YGetMandantenServer().GetMandant()) SetNachtragsTexte(mandant->GetNachtragsTexte());
}

void Y_VkVorgang::InitAlternativTextListe() {
  if (const IMandant* mandant = YGetMandantenServer().GetMandant())
    SetAlternativenTexte(mandant->GetAlternativenTexte());
}

const IRegionalschema* Y_VkVorgang::GetMandantenRegschema() const {
  return YGetRegionalschemaServer().GetEntry(m_daten.mandantRegion.schema);
}
const IRegionalschema* Y_VkVorgang::GetGpRegschema() const {
  return YGetRegionalschemaServer().GetEntry(m_daten.gpRegion.schema);
}
const IVertriebsGebiet* Y_VkVorgang::GetVertriebsGebiet() const {
  const X_Id& kid = m_daten.vertriebsGebiet;
  // This id may be null, unlike the plain ids looked up below, and is therefore tested before the
  // conversion.
  return kid.IsNull() ? nullptr : YGetVertriebsGebietServer().GetEntry(kid.ToKid());
}
const IErloesKonto* Y_VkVorgang::GetDefaultErloesKonto() const {
  return YGetErloesKontenServer().GetEntry(m_daten.erloesKonto);
}
const IFIBUKostenStelle* Y_VkVorgang::GetDefaultFIBUKostenStelle() const {
  return YGetFIBUKostenStelleServer().GetEntry(m_daten.kostenStelle);
}
const IPosTextSchema* Y_VkVorgang::GetPosTextSchema() const {
  return YGetStdPosTextSchemaServer().GetEntry(m_daten.posTextSchema);
}
const IBelegTextSchema* Y_VkVorgang::GetBelegTextSchema() const {
  return YGetStdBelegTextSchemaServer().GetEntry(m_daten.belegTextSchema);
}

Y_FormatContext Y_VkVorgang::GetFormatContext(Y_LumoAnsicht ansicht) const {
  // Scheme and language must come from the same side, or numbers and words would follow different
  // regions.
  if (ansicht.IsMandantActive()) return {GetMandantenRegschema(), GetMandantenIsoSprachCode()};
  return {GetGpRegschema(), GetGpIsoSprachCode()};
}

// ---- Free fields

const Y_FreieBoFelder& Y_VkVorgang::GetFreieFeldDaten(bool reload) const {
  // The answer goes into a local object first. If the call fails, the fields held so far are
  // returned, and a flag that was still down stays down, so that the next request asks again. The
  // error itself is dropped.
  if (reload || !m_daten.freieFelderLoaded) {
    Y_FreieBoFelder antwort;
    if (Y_LumoServiceCallProcessor::GetFreieFeldDatenZumVorgang(GetWorkSpace(), GetKid(), antwort, NoError()))
      YTakeFreieFelder(m_daten.freieFelder, m_daten.freieFelderLoaded, std::move(antwort));
  }
  return m_daten.freieFelder;
}

Y_FreieBoFelder& Y_VkVorgang::GetFreieFeldDaten(bool reload) {
  // The cast picks the const overload, which does the loading; without it this method would call
  // itself without end.
  std::as_const(*this).GetFreieFeldDaten(reload);
  return m_daten.freieFelder;
}

void Y_VkVorgang::SetFreieFeldDaten(const Y_FreieBoFelder& felder) {
  m_daten.freieFelder = felder;
  // Counts as loaded from now on, otherwise the next request would fetch from the service and not
  // return these values.
  m_daten.freieFelderLoaded = true;
}

bool Y_VkVorgang::FreieFelderToExchangeItem(const Y_LStringW& name, Y_ExchangeItemClass* target,
                                            Y_ExchangeContainerInfo*) const {
  if (!target) return false;
  // Asks the service at each call and passes over m_daten.freieFelder, so values that were only
  // set in memory are not in the result.
  const auto answer = Y_ServiceCall(GetWorkSpace())
                          .With(L"vorgangid", GetKid())
                          .Ask(Y_ServiceCall::Casesvc, L"$get_vorgangfreiefelder");
  if (!Y_ServiceCall::Holds(answer.get(), {L"vorgangfreiefelder"})) return false;
  // The item is taken out of the answer and not copied; it gets the caller's name before the
  // target takes it over.
  auto felder = answer->ExtractItemAlive(L"vorgangfreiefelder");
  felder->SetName(name);
  return target->AddItem(std::move(felder));
}

// ---- What others are told

bool Y_VkVorgang::GetObjInfo(Y_QuendObjInfo& info, int flags) const {
  info.SetKid(GetKid());
  info.SetTyp((m_hatHauptAuftrag ? Y_AtVKDokumentArt::ObjVorgang() : Y_AtVKDokumentArt::Vorgang()).Get());
  info.SetNr(GetVorgangsNummer());
  info.SetBezeichnung(m_daten.bezeichnung);  // its lines as they are stored, for the host to divide
  info.SetIdentText(Y_YtradeModulHelper::GetVorgangIdentification(GetVorgangsNummer()));
  // The flags are bits and add up: WithAnschrift | WithFreieFelder is 0x2 | 0x8 = 0xA and adds the
  // address and the free fields, but neither directory nor date.
  if (flags & WithProjectDir) info.GetAdditionalData().AddItem(L"projectdir", GetProjectDirFolder().GetDir());
  if (flags & WithAnschrift) YAddObject(info.GetAdditionalData(), L"anschrift", m_daten.anschrift);
  if (flags & WithErfassungsDatum) info.GetAdditionalData().AddItem(L"erfassungsdatum", m_daten.erfassungsDatum);
  // This costs a service call. Its result is ignored: the info is still valid when the free fields
  // are missing.
  if (flags & WithFreieFelder) FreieFelderToExchangeItem(L"freie_felder", &info.GetAdditionalData());
  return true;
}

bool Y_VkVorgang::GetQuendIdentity(Y_QuendIdentity& identity, int flags) const {
  return identity.SetOwnObject(Y_AtQuendIdentity::Vorgang(), *CreateObjInfo(flags));
}
std::unique_ptr<Y_QuendObjInfo> Y_VkVorgang::CreateObjInfo(int flags) const { return YCreateObjInfo(*this, flags); }
std::unique_ptr<Y_QuendIdentity> Y_VkVorgang::CreateQuendIdentity(int flags) const {
  return YCreateQuendIdentity(*this, flags);
}

bool Y_VkVorgang::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                     Y_FieldContainerInfo* info) const {
  Y_LStringW mark = key, rest;
  // Captures mark by reference, so it compares with the first part of the key once SplitKey has
  // divided it, and with the whole key otherwise.
  const auto is = [&](const Y_LStringW& name) { return Y_FieldContainerItem::CompareKeys(mark, name); };
  if (Y_FieldContainerItem::SplitKey(key, mark, rest)) {
    const auto ask = [&](const auto& part) { return part.FillFieldContainer(rest, item, info); };
    if (is(L"GPX_NP_ANSCHRIFT")) return ask(m_daten.anschrift);
    if (is(L"GPX_NP_LIEFERANSCHRIFT")) return ask(m_daten.lieferAnschrift);
    if (is(L"GPX_NP_RECHNUNGSANSCHRIFT")) return ask(m_daten.rechnungsAnschrift);
    if (is(L"GPX_NP_ITKONTAKTE")) return ask(m_daten.itKontakte);
    // A divided key with an unknown first part ends here and is not tried against the plain names
    // below.
    if (!is(L"GPX_NP_RELATED_GPS")) return false;
    // Invoice recipients are kept apart from the other relations, but this key covers both, hence
    // a joined list; the stored ones stay untouched.
    Y_GpToGpRelationList alle = m_daten.relationen;  // a list also answers for a type that it lacks, with nothing
    alle.insert(alle.end(), m_daten.rechnungsEmpfaenger.begin(), m_daten.rechnungsEmpfaenger.end());
    return ask(alle);
  }
  // From here on the key is a plain name. The title gets the line breaks of RTF in place of the
  // stored marks.
  Y_FieldValue& value = item.GetValue();
  if (is(L"VORGANG_NUMMER")) value.SetStringValue(GetVorgangsNummer());
  else if (is(L"VORGANG_BEZEICHNUNG")) value.SetStringValue(GetBezeichnung(IRTFStream::GetNewLineText()));
  else if (is(L"VORGANG_PROJECTDIR")) value.SetStringValue(GetProjectDirFolder().GetFileName());
  else if (is(L"HAS_VORGANG_PROJEKTDIR")) value.SetBoolValue(HasProjectDir());
  else if (is(L"KUNDEN_NUMMER")) value.SetStringValue(GetKundenNummer());
  else if (is(L"GPX_KUNDENNUMMERINTER")) value.SetStringValue(GetKundenNummerIntern());  // so templates spell it
  else return false;
  return true;
}

bool Y_VkVorgang::Visit(IVorgangVisitor& visitor) { return visitor.VisitVkVorgang(this); }

// ---- Copies

bool Y_VkVorgang::CopyBaseDataTo(Y_VkVorgang* target, bool withBelege) const {
  // Only a missing target gives false. Documents that had to be left out do not change the result,
  // so a caller who needs them all must compare the counts.
  if (!target) return false;
  target->SetKid(GetKid());
  // The stub flag, the flags about main order and bills of quantities, and the note for a reject
  // lie outside m_daten and are not copied.
  target->m_daten = m_daten;
  target->m_notInitialised = m_notInitialised;
  if (!withBelege) return true;
  for (Y_Ref1To1Beleg* ref : GetStatusIterator()) {  // the copy of half a document would pass for whole
    // The document is fetched before IsDamaged is asked, as damage may show only in reading it. A
    // null without damage is just skipped.
    const IBeleg* const beleg = ref->GetObj(this);
    if (ref->IsDamaged()) YReportError(L"ERF_ERR_BELEGDATA_CORRUPT", {ref->GetBelegNummer()});
    else if (beleg) target->m_belege.AddTail(beleg->CreateCopy(target));
  }
  return true;
}

// What its documents contain is noted with its next status update.
std::unique_ptr<Y_VkVorgang> Y_VkVorgang::CreateCopy() const {
  auto copy = std::make_unique<Y_VkVorgang>();
  CopyBaseDataTo(copy.get(), true);
  return copy;
}

std::unique_ptr<Y_VkVorgang> Y_VkVorgang::CreateCopyExceptBelege() const {
  auto copy = std::make_unique<Y_VkVorgang>();
  CopyBaseDataTo(copy.get(), false);
  // The status came along with m_daten and still reflects the documents of the original; the copy
  // has none, so it is brought up to date before it is handed out.
  copy->AktualisiereVorgangStatus();
  return copy;
}
