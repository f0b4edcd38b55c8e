// What a new document takes from its process. The row of its kind says which of these steps it makes.
#include "lumo/documents/YBeleg.h"
#include "lumo/documents/YBelegArten.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/managers/YBelegTerminManager.h"
#include "lumo/postab/YSumTabEntryFactory.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/services/YLumoServiceCallProcessor.h"
#include "lumo/services/YServiceCall.h"
#include "lumo/totalstable/ISumTabEntry.h"
#include "lumo/totalstable/YBruttoSummenEntry.h"
#include "lumo/totalstable/YKundenRabattEntry.h"
#include "lumo/totalstable/YLieferartEntry.h"
#include "lumo/totalstable/YNettoSummenEntry.h"
#include "lumo/totalstable/YPositionsSummenEntry.h"
#include "lumo/totalstable/YPositionsSummenUnrabattiertEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YSumTabEntryListe.h"
#include "lumo/totalstable/YWarenGruppenRabattEntry.h"
#include "lumo/totalstable/YZahlBarSummenEntry.h"
#include "lumo/totalstable/YZahlung.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "platform/appfw/YSettings.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YSatzWeg.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YZuAbschlag.h"

namespace {
using V = Y_BelegVorbelegung;
using Factory = Y_SumTabEntryFactory;

// Null: reported.
std::unique_ptr<Y_ExchangeItemClass> AskErfassungsModule(IWorkSpace* workSpace) {
  return Y_ServiceCall(workSpace).Ask(Y_ServiceCall::Inputsvc, L"erfassungsmodul_liste");
}

// The row is filled before it is appended. If CopyFrom fails, AppendEntry is skipped and the
// unique_ptr destroys the row, so no half-filled row reaches the totals.
template <class Zeile, class Vorlage>
bool Add(Y_SumTab& summen, std::unique_ptr<Zeile> zeile, const Vorlage* vorlage) {
  return zeile->CopyFrom(vorlage) && summen.AppendEntry(std::move(zeile));
}

bool AddZuAbschlag(Y_SumTab& summen, const Y_ZuAbschlagBasis* vorlage) {
  if (const auto* zuAbschlag = dynamic_cast<const Y_ZuAbschlag*>(vorlage))
    return Add(summen, Factory::CreateZuAbschlagEntry(&summen), zuAbschlag);
  if (const auto* rabatt = dynamic_cast<const Y_KundenRabatt*>(vorlage))
    return Add(summen, Factory::CreateKundenRabattEntry(&summen), rabatt);
  if (const auto* rabatt = dynamic_cast<const Y_WarenGruppenRab*>(vorlage))
    return Add(summen, Factory::CreateWarenGruppenRabattEntry(&summen), rabatt);
  if (const auto* lieferart = dynamic_cast<const Y_Lieferart*>(vorlage))
    return Add(summen, Factory::CreateLieferartEntry(&summen), lieferart);
  // A null template fails each cast, as does one of a kind not tested above. Both end here and
  // count as success, so they add no row and do not make the caller report an error.
  return true;
}
}  // namespace

// Failures weigh differently here. Without a process, or without the default totals rows, the
// method stops at once. Other failures are only noted in the result while the remaining steps
// still run, so false does not mean that the document was left unfilled.
bool Y_Beleg::TakeVorbelegung() {
  // Only kinds that choose their address by a setting of the mandant need him. For the others a
  // missing mandant is no failure.
  const bool fragtMandant = m_art.Has(V::AnRechnungsAnschrift) || m_art.Has(V::AnLieferAnschrift);
  if (!m_vorgang) return false;
  if (!m_bearbeiterId.IsValid()) SetBearbeiter(YGetSettings().GetUser());
  // The document stays, so that one default which cannot be had just now must not take the others along.
  bool alle = !fragtMandant || YGetMandantenServer().GetMandant() || YReportError(L"ERF_ERR_MANDANT_ACCESS");
  if (Y_Error error; m_art.Has(Y_BelegEigenart::MitReferenz) && !YHatIntakteBezuege(*this, error))
    alle = YReportError(error);
  // Partner and conditions come first because later steps pass on the document itself: the date
  // manager and CreateZahlungsBedingung get it with these values already in place.
  TakePartner(*m_vorgang);
  TakeKonditionen(*m_vorgang);
  TakeTexteUndPlanung(*m_vorgang);

  if (!AddDefaultSumTabEntrys()) return YReportError(L"ERF_ERR_ADD_DEFAULT_SUMTABENTRY");  // no totals without them
  if (m_art.Has(V::Einstellungen) && !AddDefaultBelegEinstellungen())
    alle = YReportError(L"ERF_ERR_INIT_BELEGEINST_MODULLIST");
  // Kinds without Zahlung end here, so ZuAbschlaege has an effect only together with Zahlung.
  if (!m_art.Has(V::Zahlung)) return alle;
  // The scope must be open before CreateZahlungsBedingung runs, because AreComplete is asked
  // afterwards whether the answers for it came in.
  const Y_AnswerScope antworten(Y_AnswerScope::Step);  // a partner may have none, which is an answer
  SetZahlungsDaten(m_vorgang->CreateZahlungsBedingung(this));
  alle &= antworten.AreComplete();
  if (m_art.Has(V::ZuAbschlaege) && !AddVorbelegungSumTabEntrys())
    alle = YReportError(L"ERF_ERR_ADD_PRESET_SUMTABENTRY");
  // The update stands left of the && so that it runs even when an earlier step has set alle to
  // false. It comes after the surcharges and discounts, whose rows are in the totals by then.
  return AktualisiereZahlungsDaten() && alle;
}

void Y_Beleg::TakePartner(const Y_VkVorgang& vorgang) {
  if (m_art.Has(V::Partner)) m_gp.SetKid(vorgang.GetGpId());
  if (m_art.Has(V::Vertriebsgebiet)) m_vertriebsGebietId = vorgang.GetVertriebsgebietId();
  if (m_art.Has(V::PartnerDerReferenz)) {
    UebernehmeGpAssignmentAusVorgBeleg(GetReferenzBeleg());
    UebernehmeVertriebsgebietAusVorgBeleg(GetReferenzBeleg());
  }
  if (m_art.Has(V::Anschrift)) {
    // ChooseAnschrift returns a reference to one of its three arguments. The assignment copies it
    // within the same statement, so it would hold even if the getters returned temporaries.
    m_anschrift =
        ChooseAnschrift(vorgang.GetAnschrift(), vorgang.GetRechnungsAnschrift(), vorgang.GetLieferAnschrift());
    m_itKontakte = vorgang.GetItKontakte();
  }
  const IMandant* const mandant = YGetMandantenServer().GetMandant();
  // This has to follow the choice of address, since it fills in a country only where the chosen
  // address has none. It asks for the mandant's setting, not for which address was in fact chosen.
  if (m_art.Has(V::LandDesPartners) && mandant && mandant->GetRechnungAnRechnungsAnschrift() && !m_anschrift.GetLand())
    m_anschrift.SetLand(vorgang.GetGpRegschema());
  if (m_art.Has(V::WeitereAnschriften)) {
    m_lieferAnschrift = vorgang.GetLieferAnschrift();
    m_rechnungsAnschrift = vorgang.GetRechnungsAnschrift();
  }
}

// The invoice address goes before the delivery address, and an empty one is passed over. With both
// flags and both settings on, an empty invoice address and a filled delivery address give the
// delivery address; if both are empty, the process's own address is used.
const Y_Anschrift& Y_Beleg::ChooseAnschrift(const Y_Anschrift& anschrift, const Y_Anschrift& rechnung,
                                            const Y_Anschrift& lieferung) const {
  const IMandant* mandant = YGetMandantenServer().GetMandant();
  if (!mandant) return anschrift;
  if (m_art.Has(V::AnRechnungsAnschrift) && mandant->GetRechnungAnRechnungsAnschrift() && !rechnung.IsEmpty())
    return rechnung;
  if (m_art.Has(V::AnLieferAnschrift) && mandant->GetLieferscheinAnLieferAnschrift() && !lieferung.IsEmpty())
    return lieferung;
  return anschrift;
}

void Y_Beleg::TakeKonditionen(const Y_VkVorgang& vorgang) {
  m_mandantenWaehrung = vorgang.GetMandantenWaehrung();
  m_gpWaehrung = vorgang.GetGpWaehrung();
  m_einsatzEmpfehlung = vorgang.GetEinsatzEmpfehlungsDaten();
  m_objektKalkulation.SetVersion(vorgang.GetObjKalkVersion());
  m_mwst = vorgang.GetMwstSettings();
  // This must come after the settings were copied from the process, as the copy would otherwise
  // overwrite it. The other VAT settings stay as the process has them.
  if (m_art.Has(V::OhneMwst)) m_mwst.SetMwstBerechnungsArt(Y_AtMWSTBerechnungsArt::OhneBerechnung());
  if (m_art.Has(V::Konditionen)) {
    m_rabatt = vorgang.GetRabattEinstellungen();
    m_kalkSchema = vorgang.GetKalkulationsSchema();
  } else {
    m_rabatt.SetEmpty();
    m_kalkSchema = {};
  }
  // Both ids get the explicit "no entry" value first, so kinds without Konten leave with a defined
  // id and not with an earlier one.
  m_erloesKontoId = m_kostenStelleId = Y_KidFactory::GetKidKeinenEintrag();
  if (!m_art.Has(V::Konten)) return;
  m_erloesKontoId = YKidOderKeine(YGetErloesKontenServer(), vorgang.GetDefaultErloesKontoId());
  m_kostenStelleId = YKidOderKeine(YGetFIBUKostenStelleServer(), vorgang.GetDefaultFIBUKostenStelleId());
}

void Y_Beleg::TakeTexteUndPlanung(const Y_VkVorgang& vorgang) {
  if (m_art.Has(V::Texte)) {
    vorgang.GetBelegVorbelegungVortext(m_vortext, m_art.art);
    vorgang.GetBelegVorbelegungNachtext(m_nachtext, m_art.art);
  }
  // PosTextSchema wins when both flags are set: the process then writes the id for this kind of
  // document through the reference. Otherwise its general schema is used if the kind asks for it,
  // and "no entry" if not.
  if (m_art.Has(V::PosTextSchema)) vorgang.GetBelegVorbelegungPosTextSchema(m_posTextSchemaId, m_art.art);
  else
    m_posTextSchemaId = m_art.Has(V::PosTextSchemaDesVorgangs)
                            ? YKidOderKeine(YGetStdPosTextSchemaServer(), vorgang.GetPosTextSchemaId())
                            : Y_KidFactory::GetKidKeinenEintrag();
  m_belegTextSchemaId = YKidOderKeine(YGetStdBelegTextSchemaServer(), vorgang.GetBelegTextSchemaId());

  if (m_art.Has(V::Nachfassen))
    m_planung.GetTermine().SetNachfassTermin(Y_BelegTerminManager::InitNachfassTermin(this));
  if (m_art.Has(V::Gueltigkeit))
    m_planung.GetTermine().SetGueltigkeitsTermin(Y_BelegTerminManager::InitGueltigkeitsTermin(this));
  // The tour is a local that reaches the planning only when the process reports one; otherwise the
  // planning keeps what it had. The flag is tested first, so kinds without it do not ask. The
  // module combination below works the same way.
  if (Y_AuslieferungTour tour; m_art.Has(V::Tour) && vorgang.GetBelegVorbelegungAusliefergebiet(tour))
    m_planung.SetTourInfos(tour);
  if (Y_AtQorvModulKombination module; m_art.Has(V::PlanungsModule) && vorgang.GetBelegVorbelegungQorvConfig(module))
    m_planung.SetQorvDirection(module);
}

// The rows are collected in a list and appended in one call, in the order of the AddTail calls:
// positions before discount, positions, net, gross, amount to pay. Only the first is looked up
// beforehand, so five rows are appended, or four if it is already there.
bool Y_Beleg::AddDefaultSumTabEntrys() {
  Y_SumTab* summen = GetSummenDaten();
  Y_SumTabEntryListe zeilen;
  if (!summen->FindPositionsSummenUnrabattiertEntry())  // a host may have added it up while it answered
    zeilen.AddTail(Factory::CreatePositionsSummenUnrabattiertEntry(summen));
  zeilen.AddTail(Factory::CreatePositionsSummenEntry(summen));
  zeilen.AddTail(Factory::CreateNettoSummenEntry(summen));
  zeilen.AddTail(Factory::CreateBruttoSummenEntry(summen));
  zeilen.AddTail(Factory::CreateZahlBarSummenEntry(summen));
  return summen->AddTailList(zeilen);
}

bool Y_Beleg::AddVorbelegungSumTabEntrys() {
  Y_PtrArray<Y_ZuAbschlagBasis> vorlagen;
  if (!m_vorgang->GetBelegVorbelegungZuAbschlaege(vorlagen)) return false;
  bool alle = true;
  // The call stands right of &=, which does not short-circuit, so one failing template does not
  // stop the rest. If the second of three fails, the first and third are still added and the
  // result is false.
  for (const Y_ZuAbschlagBasis* vorlage : vorlagen) alle &= AddZuAbschlag(*GetSummenDaten(), vorlage);
  return alle;
}

// Those that the partner has, else those with which the entry modules begin.
bool Y_Beleg::AddDefaultBelegEinstellungen() {
  X_Blob vorlage;
  if (!Y_LumoServiceCallProcessor::GetKundenBelegEinstellungen(GetWorkSpaceIntern(), GetGpId(), vorlage)) return false;
  // A failed call has already returned false above. A null blob here means that the call succeeded
  // but the partner has no settings of his own, so the module list supplies the initial ones.
  if (vorlage.IsNull()) {
    const auto module = AskErfassungsModule(GetWorkSpaceIntern());
    return module && GetEinstellungsDaten()->InitInputsvcEinstellungen(module.get());
  }
  Y_Archive archive(*vorlage.ToKArchiveSC());
  auto einstellungen = std::make_unique<Y_BelegEinstellungen>(this);
  einstellungen->LoadFromArchive(archive);
  // Damage shows only after loading, so it is checked before anything is handed over. The new
  // object replaces the document's settings as the last step; if a check fails, it is destroyed
  // and the present settings stay.
  return !archive.IsDamaged() && einstellungen->DuplicateTechnikSaetze() && SetEinstellungen(std::move(einstellungen));
}

// The feature is required before the service is asked, so a refused update fetches no module list.
// Unlike the first filling, this brings the existing settings up to date and does not consult the
// partner's.
bool Y_Beleg::AktualisiereBelegEinstellungen(IWorkerThread*) {
  if (!Require(Y_BelegFeature::BelegEinstellungUpdate)) return false;
  const auto module = AskErfassungsModule(GetWorkSpaceIntern());
  return module && GetEinstellungsDaten()->AktualisiereInputsvcEinstellungen(module.get());
}
