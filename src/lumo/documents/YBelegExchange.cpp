// The exchange item of a document. Each kind adds its own keys to it.
#include "lumo/agreements/YGeaendertePositionen.h"
#include "lumo/checkers/YSumTabErrorChecker.h"
#include "lumo/documents/YBeleg.h"
#include "lumo/documents/YBelegArten.h"
#include "lumo/documents/YBelegFactory.h"
#include "lumo/documents/YBelegTeil.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/postab/YJedeEinmal.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YSnapshot.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/production/YKonstruktionsAnforderung.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZahlung.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSettings.h"
#include "platform/appfw/YSubItem.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YKidFactory.h"
#include "platform/core/YReadDispensable.h"
#include "platform/core/YStored.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
// Written into each item and checked on reading, where versions 1 to 6 are accepted. The branches
// on it read older items: below 2 the takeover status is converted, below 3 the dates have a key
// each, below 4 the partner comes from the process, below 5 the item still has dates, below 6 it
// has only a discount schema. A change of the format needs a higher number and a branch that still
// reads the former one.
constexpr int s_version = 6;
using Class = Y_ExchangeItemClass;

// A missing key gives a default X_Blob, no error. The caller tells this case by IsNull.
X_Blob ReadBlob(const Class& item, const Y_LStringW& key) {
  const Y_ExchangeValue* value = item.GetItemValue(key);
  return value ? value->GetBlobValue() : X_Blob();
}
}  // namespace

bool Y_Beleg::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  return YItemClass(item) && BaseDataToExchangeItem(*YItemClass(item), info);
}

// A document of the process changes only to a whole one, and stays the one that it was, as with CopyFrom.
bool Y_Beleg::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  // ExchangeWerte overwrites m_kid with the id of the item, so the present one has to be kept
  // before anything is read.
  const Y_ID kid = m_kid;
  const bool imVorgang = IsInVorgang();
  // Reads the same item into a new document of the same class first. If that fails,
  // FromExchangeItem returns before this document has been touched. The real reading below
  // replaces its members one by one and could not go back.
  const auto liesProbe = [&] {
    return Y_BelegFactory::CreateBelegByClassName(m_vorgang, ClassName())->FromExchangeItem(item, info);
  };
  if (imVorgang && !YProbe(liesProbe)) return false;
  return YReadItem(item, [&] {
    const bool gelesen = YItemClass(item) && BaseDataFromExchangeItem(*YItemClass(item), info);
    // Also after a failed reading, since m_kid may have been replaced by then. The process would
    // no longer find the document by its id.
    if (imVorgang) KeepId(kid);
    RenewGeladenenStatus(gelesen);
    if (gelesen)
      Y_SumTabErrorChecker(GetSummenDaten()).DoWork();  // what is wrong with a line is not taken from outside
    if (gelesen && !imVorgang) YBeginBerechnetes(*this);
    return gelesen;
  });
}

// A status, or a date of the process, that the item does not tell stays as it is.
void Y_Beleg::ExchangeWerte(Y_Fields& f, int version) {
  // One list of keys serves both directions, and f.IsLoading() tells them apart. What is under
  // WriteOnly is for other readers of the item and changes nothing here on loading. The number
  // takes a detour through a local, because on loading it has to go through SetBelegNummer; an
  // empty one leaves the present number alone.
  Y_LStringW nummer = GetBelegNummer();
  f.WriteOnly(L"classname", ClassName());
  f(L"belegid", m_kid);
  if (f.IsLoading() && !m_kid.IsValid()) m_kid = Y_KidFactory::GetNewKid();  // its process knows it by that
  f.WriteOnly(L"belegart", GetBelegArt().Get());
  f(L"belegnummer", nummer);
  if (f.IsLoading() && !nummer.IsEmpty()) SetBelegNummer(nummer);
  f(L"bezeichnung", m_bezeichnung);
  f(L"extsyskey", m_extSysKey, f.IfSet);
  f.WriteOnly(L"gp_id", m_gp.GetKid());
  f(L"vertriebsgebietid", m_vertriebsGebietId, f.IfSet);
  f(L"stkpos", m_stkZahl);
  f(L"bastatus", m_baStatus, f.IfKnown | f.IfSet);
  f(L"lieferstatus", m_lieferStatus, f.IfKnown | f.IfSet);
  f(L"vertragsstatus", m_vertragStatus, f.IfKnown | f.IfSet);
  f(L"betriebsstatus", m_betriebsStatus, f.IfKnown | f.IfSet);
  f(L"abrechnungsstatus", m_abrechnungsStatus, f.IfKnown | f.IfSet);
  f(L"gutschriftsstatus", m_gutschriftsStatus, f.IfKnown | f.IfSet);
  // Version 1 had a document status under this key, which is converted to the type of today.
  // Writing passes s_version and so takes the first branch.
  if (version > 1) f(L"uebernahmestatus", m_uebernahmeStatus, f.IfKnown | f.IfSet);
  else if (const Y_LStringW alt = f.GetText(L"uebernahmestatus"); !alt.IsEmpty())
    m_uebernahmeStatus = Y_AtBelegUebernahmeStatus::ConvertFromBelegStatus(alt);
  f(L"bearbeiter", m_bearbeiterName);
  f(L"bearbeiterid", m_bearbeiterId);
  // On loading nobody is looked up: both values are only written.
  const IUser* const letzter = f.IsLoading() ? nullptr : GetLastBearbeiter();
  f.WriteOnly(L"lastbearbeiter", YGetName(letzter));
  f.WriteOnly(L"lastbearbeiterid", YGetKid(letzter));
  // Writes the short name under the key itself and the id under the key with "id" added, such as
  // "postextschema" and "postextschemaid". The member is bound to the id alone.
  const auto stammsatz = [&](const Y_LStringW& key, const auto& server, Y_ID& kid) {
    f.WriteShortName(key, server, kid);
    f(key + L"id", kid);
  };
  stammsatz(L"postextschema", YGetStdPosTextSchemaServer(), m_posTextSchemaId);
  stammsatz(L"belegtextschema", YGetStdBelegTextSchemaServer(), m_belegTextSchemaId);
  stammsatz(L"defaulterloeskonto", YGetErloesKontenServer(), m_erloesKontoId);
  stammsatz(L"defaultkostenstelle", YGetFIBUKostenStelleServer(), m_kostenStelleId);
  if (!f.IsLoading()) f.WriteOnly(L"aenderungsdatum", GetAenderungsDatum());  // its record is read for that
  f(L"belegdatum", m_belegDatum, f.IfSet);
  f(L"erfassungsdatum", m_erfassungsDatum, f.IfSet);
  f(L"uebernahmedatum", m_uebernahmeDatum, f.IfSet);
  f(L"backup", m_backup, f.IfSet);
}

// ---- Writing

bool Y_Beleg::BaseDataToExchangeItem(Class& item, Y_ExchangeContainerInfo* info) const {
  // The entry goes under the class name in lower case, by which BaseDataFromExchangeItem checks
  // the range.
  item.AddVersionEntry(s_version, StaticLowerClassName());
  Y_Fields werte = Y_Fields::ToItem(&item, info);
  const_cast<Y_Beleg*>(this)->ExchangeWerte(werte, s_version);  // only names them
  WriteStatusZaehler(item);
  YAddList(item, L"activitystates", m_activities, info);
  const Y_QuendObjInfo& gp = GetGpInfo(false);
  item.AddItem(L"gp_nr", gp.GetNr());
  item.AddItem(L"gp_nr_intern", gp.GetNrIntern());
  m_vorgaengerIds.ToExchangeItem(&item, info);
  WriteRegion(item, info);
  // From here on the first part that cannot be added ends the writing with false. What was added
  // before is not taken out again, so the caller must not use such an item.
  if (!YAddObject(item, L"mehrwertsteuerschema", m_mwst, info)) return false;
  if (!YAddObject(item, L"rabeinst", m_rabatt, info)) return false;
  if (!YAddObject(item, L"kalkulationsschema", m_kalkSchema, info)) return false;
  if (!YAddObject(item, L"objektkalkulationseinstellungen", m_objektKalkulation, info)) return false;
  if (!YAddObject(item, L"einsatzempfehlung", m_einsatzEmpfehlung, info)) return false;
  if (!YAddObject(item, L"waermeschutz", m_waermeschutz, info)) return false;
  if (!YAddObject(item, L"anschrift", m_anschrift, info)) return false;
  if (!YAddObject(item, L"rechnungsanschrift", m_rechnungsAnschrift, info)) return false;
  if (!YAddObject(item, L"lieferanschrift", m_lieferAnschrift, info)) return false;
  if (!YAddList(item, L"itkontakte", m_itKontakte, info)) return false;
  if (!YAddObject(item, L"belegeinstellungen", *GetEinstellungsDaten(), info)) return false;
  if (!YAddList(item, L"belegvortext", m_vortext, info)) return false;
  if (!YAddObject(item, L"positionen", *GetPositionsDaten(), info)) return false;
  if (!YAddObject(item, L"summen", *GetSummenDaten(), info)) return false;
  if (!YAddObject(item, L"zahlungsbedingungen", *GetZahlungsDaten(), info)) return false;
  if (!YAddList(item, L"belegnachtext", m_nachtext, info)) return false;
  if (!YAddObject(item, L"belegnotiz", m_notiz, info)) return false;
  // A kind that refers to no other document gets no "ref" keys. The reader asks the same question
  // before it looks for them.
  if (m_art.referenzen.empty()) return true;
  // One that may do without names none of another kind: the reader would refuse the whole process for that.
  const auto referenz = FindShortBeleg(m_referenzId);
  // A reference to a kind that is not in m_art.referenzen is written as an empty id if the
  // reference is optional. If it is required, the id is passed on even so, and the reader decides.
  const bool lesbar =
      referenz && std::ranges::find(m_art.referenzen, referenz->GetBelegArt()) != m_art.referenzen.end();
  WriteReferenz(item, L"ref", lesbar || m_art.referenzVerlangt ? m_referenzId : X_Id());
  return true;
}

void Y_Beleg::WriteStatusZaehler(Class& item) const { item.AddItem(L"stkperstate", X_Blob(YStored(m_zaehler))); }

// Of these values ReadKonditionen takes back the two currencies only.
void Y_Beleg::WriteRegion(Class& item, Y_ExchangeContainerInfo* info) const {
  YAddObject(item, L"mandantenwaehrung", m_mandantenWaehrung, info);
  YAddObject(item, L"gpwaehrung", m_gpWaehrung, info);
  WriteRegschema(item, L"mandant", GetMandantenRegschema(), GetMandantenIsoSprachCode());
  WriteRegschema(item, L"gp", GetGpRegschema(), GetGpIsoSprachCode());
}

// The party is the middle or the end of the key: for L"gp" they are "regschemagpid",
// "regschemagpkurzbez" and "isosprachcodegp".
void Y_Beleg::WriteRegschema(Class& item, const Y_LStringW& wessen, const IRegionalschema* schema,
                             const Y_LStringW& sprache) {
  item.AddItem(L"regschema" + wessen + L"id", YGetKid(schema));
  item.AddItem(L"regschema" + wessen + L"kurzbez", YGetKurzBez(schema));
  item.AddItem(L"isosprachcode" + wessen, sprache);
}

// With the prefix "ref" the keys are "refbelegid" and "refbelegnummer", as ReadReferenz expects
// them. Both values come from the document that was found, not from kid, so an id without a
// document is not written.
void Y_Beleg::WriteReferenz(Class& item, const Y_LStringW& prefix, const X_Id& kid) const {
  const auto beleg = FindShortBeleg(kid);
  item.AddItem(prefix + L"belegid", YGetKid(beleg));
  item.AddItem(prefix + L"belegnummer", YGetBelegNummer(beleg));
}

// ---- Reading

bool Y_Beleg::BaseDataFromExchangeItem(const Class& item, Y_ExchangeContainerInfo* info) {
  // This comes before ExchangeWerte, so ReadReferenz compares with the id that the document had
  // before the item's own is read.
  const bool mitReferenz = !m_art.referenzen.empty();
  if (mitReferenz && !ReadReferenz(item, m_art.referenzen, m_art.referenzVerlangt)) return false;
  const int version = item.CheckVersionRange(StaticLowerClassName(), 1, s_version);
  if (version < 0 || !YReadObject(item, L"mehrwertsteuerschema", m_mwst, info)) return false;
  Y_Fields werte = Y_Fields::FromItem(&item, info);
  ExchangeWerte(werte, version);
  if (werte.HasFailed()) return false;
  // Since version 4 the key has to be there. An older item has the partner of its process,
  // whatever it says itself.
  const Y_ExchangeValue* gp = item.GetItemValue(L"gp_id");
  if (version >= 4 && !gp) return YReportError(L"YAPPFW_ERR_MISSING_XVALUE", {L"gp_id"});
  m_gp.SetKid(version >= 4 ? gp->Get<X_Id>() : GetVorgangsGpId());
  YReadObject(item, L"activitystates", m_activities, info, Y_IfMissing::Skip);
  if (!m_vorgaengerIds.FromExchangeItem(&item, info)) return false;
  // The document referred to is a predecessor as well, even if the list in the item does not name
  // it.
  if (mitReferenz) AddVorgaengerId(m_referenzId);

  // An item of version 5 or older has only the schema, not how customer discounts are calculated.
  // That is set here, and the schema is then read into its place within m_rabatt.
  if (version < 6) m_rabatt.SetKdRabBerechnungsArt(Y_AtKdRabBerechnungsArt::QuendKundenRabatt());
  // Without discounts the item is refused, but only when all else has been read.
  const bool rabattGelesen = version < 6 ? YReadObject(item, L"rabattschema", m_rabatt.GetRabattSchema(), info)
                                         : YReadObject(item, L"rabeinst", m_rabatt, info);
  if (!ReadKonditionen(item, info) || !ReadTermine(item, version, info) || !ReadParts(item, info)) return false;

  // Without counters the item is still accepted. The status is marked as outdated instead.
  const X_Blob zaehler = ReadBlob(item, L"stkperstate");
  if (zaehler.IsNull()) {
    SetStatusVeraltet();
    return rabattGelesen;
  }
  Y_Archive archive(*zaehler.ToKArchiveSC());
  m_zaehler.LoadFromArchive(archive);
  // Counters that are there but damaged refuse the item, unlike missing ones.
  return rabattGelesen && !archive.IsDamaged();
}

bool Y_Beleg::ReadKonditionen(const Class& item, Y_ExchangeContainerInfo* info) {
  // A currency that the item lacks is skipped below, so what is set here stays.
  if (m_vorgang) {  // for an item without its own
    m_mandantenWaehrung = m_vorgang->GetMandantenWaehrung();
    m_gpWaehrung = m_vorgang->GetGpWaehrung();
  }
  // Both are optional in the item. Without the reset, a document that is read anew would keep its
  // former values where the item has none.
  m_einsatzEmpfehlung.Reset();
  m_waermeschutz = Y_Menge(Y_KonstruktionsAnforderung::GetWaermeschutzEinheit());
  YReadObject(item, L"waermeschutz", m_waermeschutz, info, Y_IfMissing::Skip);
  // The calculation schema is the only one here that may not be missing.
  return YReadObject(item, L"mandantenwaehrung", m_mandantenWaehrung, info, Y_IfMissing::Skip) &&
         YReadObject(item, L"gpwaehrung", m_gpWaehrung, info, Y_IfMissing::Skip) &&
         YReadObject(item, L"kalkulationsschema", m_kalkSchema, info) &&
         YReadObject(item, L"objektkalkulationseinstellungen", m_objektKalkulation, info, Y_IfMissing::Skip) &&
         YReadObject(item, L"einsatzempfehlung", m_einsatzEmpfehlung, info, Y_IfMissing::Skip);
}

// Since version 5 the host keeps the dates.
bool Y_Beleg::ReadTermine(const Class& item, int version, Y_ExchangeContainerInfo* info) {
  // Kept for later, as the version itself is not stored in the document.
  m_hasLegacyTermine = version < 5;
  // Dates from before the reading must not stay beside those of the host.
  if (!m_hasLegacyTermine) {
    m_planung.Reset();
    m_planungBeimHost.clear();
    m_hasPlanung = false;
    return true;
  }
  // Starts from empty planning data, so a date that the item lacks is not left over from before.
  // Versions 3 and 4 have one list, whose failure does not refuse the document. Versions 1 and 2
  // have four single dates, and one that cannot be read does refuse it.
  SetPlanungsDatenIntern({});
  if (version > 2) {
    YReadObject(item, L"termine", m_planung.GetTermine(), info, Y_IfMissing::Hint);
    return true;
  }
  return ReadAltenTermin(item, L"liefertermin", &Y_BelegTerminListe::SetLieferTermin) &&
         ReadAltenTermin(item, L"montagetermin", &Y_BelegTerminListe::SetMontageTermin) &&
         ReadAltenTermin(item, L"aufmasstermin", &Y_BelegTerminListe::SetAufmassTermin) &&
         ReadAltenTermin(item, L"verkaufspreisdatum", &Y_BelegTerminListe::SetVerkaufsPreisTermin);
}

// A missing date is no error and stays unset. The member pointer chooses which date of the list is
// set.
bool Y_Beleg::ReadAltenTermin(const Class& item, const Y_LStringW& key,
                              void (Y_BelegTerminListe::*set)(const Y_Termin&)) {
  const Y_ExchangeItem* child = item.GetItem(key);
  if (!child) return true;
  Y_Termin termin;
  if (!termin.FromExchangeItem(child)) return false;
  (m_planung.GetTermine().*set)(termin);
  return true;
}

// An address or a text that cannot be read says so itself. The document comes without it.
bool Y_Beleg::ReadParts(const Class& item, Y_ExchangeContainerInfo* info) {
  YReadDispensable([&] {
    YReadObject(item, L"anschrift", m_anschrift, info, Y_IfMissing::Hint);
    YReadObject(item, L"rechnungsanschrift", m_rechnungsAnschrift, info, Y_IfMissing::Skip);
    YReadObject(item, L"lieferanschrift", m_lieferAnschrift, info, Y_IfMissing::Skip);
    YReadObject(item, L"itkontakte", m_itKontakte, info, Y_IfMissing::Hint);
    YReadObject(item, L"belegvortext", m_vortext, info, Y_IfMissing::Hint);
    YReadObject(item, L"belegnachtext", m_nachtext, info, Y_IfMissing::Hint);
    YReadObject(item, L"belegnotiz", m_notiz, info, Y_IfMissing::Hint);
  });
  if (!YReadObject(item, L"belegeinstellungen", *GetEinstellungsDaten(), info, Y_IfMissing::Hint)) return false;
  GetSummenDaten()->RemoveAll();                          // else each discount would count twice
  GetPositionsDaten()->SetStaticMode(m_art.posTabModes);  // which the item does not tell
  // The short name identifies a line of the totals: two lines with the same one refuse the item.
  if (!YReadObject(item, L"positionen", *GetPositionsDaten(), info) ||
      !YReadObject(item, L"summen", *GetSummenDaten(), info) ||
      !YIsJedeEinmal(*GetSummenDaten(), &ISumTabEntry::GetKurzBez))
    return false;

  // The default applies to an item that names no class. A name that the factory does not know
  // refuses the item.
  Y_LStringW className = Y_Zahlung::StaticClassName();
  YReadValue(item, L"zahlungsbedingungen.classname", className);
  auto zahlung = Y_Zahlung::CreateZahlungByClassName(className, this);
  if (!zahlung) return YReportError(L"ERF_ERR_ZAHLUNG_IMPORT_FAILED", {YExcerpt(className)});
  YErsetze(m_zahlung, std::move(zahlung));  // with the amounts of the item
  // Reads into the new object. The former payment has been replaced by now, even if this fails.
  return YReadObject(item, L"zahlungsbedingungen", *m_zahlung, info);
}

// Looks by id first, then by number within the permitted kinds. On failure kid is null, not the
// former reference.
bool Y_Beleg::ReadReferenz(const Class& item, const Y_LStringW& prefix, const std::vector<Y_AtVKBelegArt>& arten,
                           X_Id& kid) const {
  kid = {};
  Y_LStringW nummer;
  YReadValue(item, prefix + L"belegnummer", nummer);
  // The number has to match for a hit by id as well, regardless of case. A document never refers
  // to itself.
  const auto passt = [&](const auto& beleg, const Y_AtVKBelegArt& art) {
    return beleg && beleg->GetKid() != m_kid && beleg->GetBelegArt() == art &&
           beleg->GetBelegNummer().CompareNoCase(nummer) == 0;
  };
  // Two documents may have one number, or none yet. The id tells them apart, unless they got new ones on the way here.
  Y_ID genannt;
  YReadValue(item, prefix + L"belegid", genannt);
  const auto genannter = m_vorgang ? m_vorgang->GetShortBelegRef(genannt) : nullptr;
  for (const Y_AtVKBelegArt& art : arten)
    if (passt(genannter, art)) kid = genannt;
  // Without a number there is nothing more to look for. This is true even if the id found nothing:
  // whether a reference is required is decided by the caller.
  if (nummer.IsEmpty()) return true;
  // The order of the kinds decides. If the id is unknown here and two kinds each have a document
  // "17", the one whose kind comes first in arten is taken; kid is then set, and no further search
  // is made.
  for (const Y_AtVKBelegArt& art : arten) {
    const auto beleg = m_vorgang && kid.IsNull() ? m_vorgang->GetShortBelegRefByBelegNr(nummer, art) : nullptr;
    if (passt(beleg, art)) kid = beleg->GetKid();
  }
  // A number that was given but not found is an error even where the reference is optional.
  return !kid.IsNull() || YReportError(L"ERF_ERR_BELEG_NR_NOT_FOUND_KEY", {YExcerpt(nummer)});
}

// Of a document that was deleted the writer has neither the id nor the number.
bool Y_Beleg::ReadReferenz(const Class& item, const std::vector<Y_AtVKBelegArt>& arten, bool verlangt) {
  const Y_ExchangeValue* nummer = item.GetItemValue(L"refbelegnummer");
  Y_ID genannt;
  // True if the number's key is missing, or if the number is empty and YReadValue gives an id.
  const bool ohneNummer = !nummer || (nummer->GetStringValue().IsEmpty() && YReadValue(item, L"refbelegid", genannt));
  // The search has to run first, because it sets m_referenzId, which the check after it asks for.
  // A required reference without a number is still accepted if the id led to a document.
  return ReadReferenz(item, L"ref", arten, m_referenzId) &&
         (!verlangt || !ohneNummer || !m_referenzId.IsNull() ||
          YReportError(L"YAPPFW_ERR_MISSING_XVALUE", {L"refbelegnummer"}));
}
