/*
 * Builds a surcharge from master data, keeps what it has of its own apart from what it takes from
 * its position, and stores both links and values. Four assignments sit in m_eigene, where null
 * means the position's; s_zuordnungen describes them by the same index for reading, display and
 * exchange. SetPosTabEntryData runs the steps in a fixed order, from base data over display,
 * amount and discount to price and text. What was typed by hand is noted in m_reserveText, and
 * TakeEigenes uses that to carry it over to another surcharge.
 */
#include "lumo/subentries/YZuschlagFaktorEntry.h"

#include "lumo/entries/YEntryRow.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YStammdatenLeser.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/managers/YZuschlagFaktorEntryManager.h"
#include "lumo/managers/YZuschlagFaktorEntryTextManager.h"
#include "lumo/postab/YAtPosTabEntryArt.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/settlement/YPosExtensionEntryPreisManager.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YAnbauZuschlaege.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YMaterial.h"
#include "platform/appfw/YQuendObjInfo.h"
#include "platform/screen/YResource.h"
#include "platform/trade/YRabattschema.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
// The server is a template argument, so each use gives a plain function whose address fits into
// the table below.
template <auto Server>
const Y_Stammsatz* FindSatz(const Y_ID& kid) {
  return Server().GetEntry(kid);
}

// The four assignments, in the order of AT_Zuordnung
struct Zuordnung {
  // The first key is read from master data, the second is used in the exchange item, and the third
  // begins the names of text fields: WARENGRUPPE gives WARENGRUPPEKEY for the short name and
  // WARENGRUPPETEXT for the long one.
  Y_LStringW stammdatenKey, itemKey, marke;
  Y_ID (IPosTabEntry::*get)() const;
  const Y_Stammsatz* (*find)(const Y_ID&);
  X_Id (*byKurzBez)(const Y_LStringW&);
};
// Rows are found by position, with the same index as m_eigene. If the enum changes its order, the
// rows must follow, or one assignment would be read with the keys of another.
constexpr Zuordnung s_zuordnungen[] = {
    {L"zuschlag_wg", L"warengruppe", L"WARENGRUPPE", &IPosTabEntry::GetWarenGruppe, FindSatz<YGetWarenGruppenServer>,
     Y_LumoHelper::GetWarenGruppeByKurzBez},
    {L"zuschlag_pg", L"provigruppe", L"PROVISIONSGRUPPE", &IPosTabEntry::GetProvision,
     FindSatz<YGetProvisionsGruppenServer>, Y_LumoHelper::GetProvisionsGruppeByKurzBez},
    {L"zuschlag_ek", L"erloeskonto", L"ERLOESKONTO", &IPosTabEntry::GetErloeskonto, FindSatz<YGetErloesKontenServer>,
     Y_LumoHelper::GetErloeskontoByKurzBez},
    {L"zuschlag_fk", L"fibukostenstelle", L"FIBUKOSTENSTELLE", &IPosTabEntry::GetFibuKostenStelle,
     FindSatz<YGetFIBUKostenStelleServer>, Y_LumoHelper::GetFibuKostenStelleByKurzBez},
};
}  // namespace

// Only a new surcharge gets this price basis; the constructor for loading and copying leaves it to
// the data that follow.
Y_ZuschlagFaktorEntry::Y_ZuschlagFaktorEntry(const Y_ID& kid, IPositionEntry* owner) : Y_EntryKind(kid, owner) {
  InitPreisBasis(Y_AtArtikelPreisBasis::VKPreis());
}

// ---- What it tells

const Y_KonstruktionsEntry* Y_ZuschlagFaktorEntry::GetOwnerKonstruktion() const {
  return dynamic_cast<const Y_KonstruktionsEntry*>(m_owner);
}

Y_KonstruktionsEntry* Y_ZuschlagFaktorEntry::GetOwnerKonstruktion() {
  return dynamic_cast<Y_KonstruktionsEntry*>(m_owner);
}

// The add-on is looked up in the position's list at every call and not kept, so there is no
// pointer here that could outlive it.
const Y_AnbauEntry* Y_ZuschlagFaktorEntry::GetAnbau() const {
  return m_owner ? m_owner->GetPosExtensionListe()->GetAnbau(*this) : nullptr;
}

bool Y_ZuschlagFaktorEntry::IsMontageArtikel() const { return Y_Material::IsMontageMaterial(m_montageArt); }

// Goes from its own id to the position's, and to the id for no entry if there is no position. The
// getter is virtual, so the call through m_owner reaches the position's own version. An empty own
// id, as GetIdMwstKey passes it, always leads to the position.
Y_ID Y_ZuschlagFaktorEntry::OwnOr(const X_Id& own, Y_ID (IPosTabEntry::*ofOwner)() const) const {
  if (!own.IsNull()) return own.ToKid();
  return m_owner ? (m_owner->*ofOwner)() : Y_KidFactory::GetKidKeinenEintrag();
}

bool Y_ZuschlagFaktorEntry::FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item,
                                               Y_FieldContainerInfo* info) const {
  const auto answer = [&](const Y_LStringW& text) {
    item.GetValue().SetStringValue(text);
    return true;
  };
  if (item.CompareKeys(key, L"POSITIONSTYP")) return answer(Y_AtPosTabEntryArt::ZuschlagFaktor().Get());
  for (const Zuordnung& zuordnung : s_zuordnungen) {
    const bool kurz = item.CompareKeys(key, zuordnung.marke + L"KEY");
    if (!kurz && !item.CompareKeys(key, zuordnung.marke + L"TEXT")) continue;
    // The getter is this entry's own override, so a surcharge without an assignment answers with
    // its position's.
    const Y_ID kid = (this->*zuordnung.get)();
    if (kid == Y_KidFactory::GetKidKeinenEintrag()) return answer({});
    // An id without a record gives no answer here; the loop runs on and the base is asked in the
    // end.
    if (const Y_Stammsatz* satz = zuordnung.find(kid)) return answer(kurz ? satz->GetKurzBez() : satz->GetLangBez());
  }
  return Y_EntryKind::FillFieldContainer(key, item, info);
}

void Y_ZuschlagFaktorEntry::FillRow(Y_EntryRow& row, Y_LumoAnsicht ansicht) const {
  Y_EntryKind::FillRow(row, ansicht);
  row.ErrorLevel = 0;  // hosts know these cells of a surcharge as empty
  row.Info = row.LangTextSymbol = {};
}

// ---- Changes

void Y_ZuschlagFaktorEntry::SetOwn(AT_Zuordnung zuordnung, const Y_ID& kid) {
  // The id for no entry is turned into null, since OwnOr would take any other value as its own and
  // no longer ask the position.
  m_eigene[zuordnung] = kid == Y_KidFactory::GetKidKeinenEintrag() ? X_Id() : X_Id(kid);
}

bool Y_ZuschlagFaktorEntry::SetPreisBasis(const Y_LStringW& key) {
  Y_PosExtensionEntryPreisManager manager(this);
  return SetPreisBasisInternTo(manager, Y_AtArtikelPreisBasis(key));
}

bool Y_ZuschlagFaktorEntry::SetTextBasis(const Y_LStringW& key) {
  // The same key ends here, so the entry is not marked as changed. A key that the basis does not
  // accept is reported and marks nothing either.
  if (key == m_textBasis.Get()) return true;
  if (!m_textBasis.Set(key)) return YReportError(L"ERF_ERR_TEXTBASIS_UNKNOWN", {key});
  SetLangTextAktuell();
  SetDirty(CauseBaseData);
  return true;
}

// Called on the surcharge that is to receive. Some values replace its own in any case, some only
// if they were typed in the other, and some only fill a gap.
void Y_ZuschlagFaktorEntry::TakeEigenes(const Y_ZuschlagFaktorEntry& von) {
  for (std::size_t i = 0; i < m_eigene.size(); ++i)
    if (!von.m_eigene[i].IsNull()) m_eigene[i] = von.m_eigene[i];
  // This has to come before the questions with Names below, which are meant for what was typed in
  // the other one. With kurzbez;menge; the short name and the amount are taken, but the article
  // number only if there is none here yet.
  m_reserveText = von.m_reserveText;
  m_posArt->TakeEigene(*von.m_posArt);
  for (const Y_SingleLanguageRTFText& text : von.m_langText.GetTexts())
    if (Names(m_reserveText, text.GetLanguage())) m_langText.AddText(text);
  if (Names(m_reserveText, s_kurzBez)) m_kurzBez = von.m_kurzBez;
  if (Names(m_reserveText, s_nrIntern) || m_artikelNrIntern.IsEmpty()) m_artikelNrIntern = von.m_artikelNrIntern;
  if (Names(m_reserveText, s_menge)) m_artikelMenge = von.m_artikelMenge;
  // Scheme and delivery data are taken only where this entry still has the empty default.
  if (m_dbSchema == Y_ID()) m_dbSchema = von.m_dbSchema;
  if (m_lieferInfo == Y_LieferInfo()) m_lieferInfo = von.m_lieferInfo;
  if (von.m_lvPosInfo) m_lvPosInfo = std::make_unique<Y_QuendObjInfo>(*von.m_lvPosInfo);
  // From here on the other's values are taken without a condition, even if they are empty.
  m_posNbr = von.m_posNbr;
  m_stueck = von.m_stueck;
  m_picture = von.m_picture;
  m_artikelGewicht = von.m_artikelGewicht;
  m_artikelZeit = von.m_artikelZeit;
  m_notiz = von.m_notiz;
}

// Each mark ends with a semicolon and is added once: an empty text becomes kurzbez; and stays so
// when the short name is typed again. The languages of typed texts share this string.
void Y_ZuschlagFaktorEntry::NoteGetippt(const Y_LStringW& was) {
  if (!Names(m_reserveText, was)) m_reserveText += was + L";";
}

bool Y_ZuschlagFaktorEntry::ChangePosArtTo(std::unique_ptr<Y_PosTabEntryArt> art) {
  // The base gets what YGetArtUnterAnbau makes of the wanted kind, not the wish itself.
  return Y_EntryKind::ChangePosArtTo(YGetArtUnterAnbau(*this, std::move(art)));
}

bool Y_ZuschlagFaktorEntry::ApplyKalkSchema(const Y_KalkSchema& schema) {
  // A surcharge that does not depend on the scheme is left as it is, and that counts as success.
  return !DependsOnKalkSchema() || m_artikelPreis.ApplyKalkSchema(m_artikelZeit, schema);
}

bool Y_ZuschlagFaktorEntry::ApplyRabattSchema(const Y_Rabattschema& schema, bool force) {
  return m_artikelPreis.ApplyRabattSchema(schema, {}, force);
}

bool Y_ZuschlagFaktorEntry::AfterInsert(const Y_LumoCopySettings* copy) {
  return Y_EntrySteps::ApplySchemata(*this, copy);
}

void Y_ZuschlagFaktorEntry::MapIds(const IdMapping& map) {
  Y_EntryKind::MapIds(map);
  // Only the id of the add-on's record is mapped. m_anbauRef comes from the technique module and
  // stays the same.
  if (!m_anbauKid.IsNull()) m_anbauKid = map(m_anbauKid.GetValue());
}

bool Y_ZuschlagFaktorEntry::DoAfterUpdate() { return Y_ZuschlagFaktorEntryManager(this).ProcessAfterUpdate(); }

// ---- Master data

bool Y_ZuschlagFaktorEntry::SetPosTabEntryData(Y_ExchangeItemClass& data, Y_ErrorLog& log) {
  // ReadZuordnungen and InitRabatt use the position without asking for it, so a surcharge without
  // one is refused before anything is read.
  if (!m_owner) return false;
  return Y_StammdatenLeser::Run(*this, &data, log, [&](Y_StammdatenLeser& leser) {
    const auto initMenge = [&](Y_ArtikelMenge& menge, Y_Error& error) {
      return menge.InitByZuschlagData(&data, error);
    };
    if (!SetBasePosTabEntryData(data, log)) return false;
    ReadZuordnungen(leser);
    if (!ReadDarstellung(leser)) return false;
    if (!leser.Require(L"montageart", m_montageArt)) return false;
    if (!leser.Menge(initMenge)) return false;
    if (!InitRabatt(leser)) return false;
    return InitPreisUndText(leser);
  });
}

// A key that the record lacks leaves the assignment as it was. A short name for which the lookup
// gives null makes it the position's again.
void Y_ZuschlagFaktorEntry::ReadZuordnungen(const Y_StammdatenLeser& leser) {
  for (std::size_t i = 0; i < m_eigene.size(); ++i)
    if (Y_LStringW kurzBez; leser.Read(s_zuordnungen[i].stammdatenKey, kurzBez))
      m_eigene[i] = s_zuordnungen[i].byKurzBez(kurzBez);
  // The position's flags are set first as defaults; the record then overrides them where it has a
  // value.
  m_skontoFaehig = m_owner->IsSkontoFaehig();
  m_kundenRabattFaehig = m_owner->IsKundenRabattFaehig();
  leser.Read(L"skontofaehig", m_skontoFaehig);
  leser.Read(L"rabattfaehig", m_kundenRabattFaehig);
}

// The display comes first: a display that shows the price would undo that the surcharge is internal.
bool Y_ZuschlagFaktorEntry::ReadDarstellung(const Y_StammdatenLeser& leser) {
  leser.PreisDarstellung(L"zuschlag_preisdarst");
  const Y_KonstruktionsEntry* konstruktion = GetOwnerKonstruktion();
  Y_AtZubehoerPreisDarst vorgabe, darstellung;
  // Only a construction has a default to give; under another position it stays as constructed. The
  // manager settles the display from the document's settings, this default and the entry's own
  // value, and the internal flag is set only if that worked.
  if (konstruktion) vorgabe = konstruktion->GetDefaultZuschPreisDarst();
  return Y_BelegManager::GetResultingZuschPreisDarst(GetBelegEinstellung(), vorgabe, GetPreisDarst(), darstellung) &&
         ChangePreisDarstellungTo(darstellung) &&
         leser.Intern(L"zuschlag_intern", [&](bool intern) { return ChangeInternTo(intern); });
}

bool Y_ZuschlagFaktorEntry::InitRabatt(const Y_StammdatenLeser& leser) {
  // The key says the opposite of the member: true in the record means a discount of its own, so
  // m_fensterRabattierung becomes false. If the key is missing the member stays, and the warning
  // names the value in the sense of the key, 0 for a member that is true.
  if (bool eigener = false; leser.Read(L"rabattnichtuebernehmen", eigener)) m_fensterRabattierung = !eigener;
  else leser.WarnDefault(L"rabattnichtuebernehmen", m_fensterRabattierung ? L"0" : L"1");
  Y_Rabattschema schema;
  if (!GetRabattSchema(schema)) return leser.Fail(L"ERF_ERR_CURRENT_RABATTSCHEMA_NOT_FOUND");

  if (m_fensterRabattierung) {
    // The discount group of the position is taken over. Its percentage is copied only if it was
    // typed by hand there, as the group alone would not bring that along.
    const Y_ArtikelPreis& fenster = m_owner->GetArtikelPreis();
    constexpr Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
    bool changed = false;
    return m_artikelPreis.InitRabattierung(schema, fenster.GetRabattGruppenId(), {}) &&
           (!fenster.GetRabattBasis().IsHandEingabe() ||
            m_artikelPreis.ChangeRabattProzentExternTo(mandant, fenster.GetRabattProzentExtern(mandant), changed));
  }
  // A record that names no group gets none without a word; a name that is not found gets none too,
  // but with a warning.
  Y_LStringW kurzBez;
  const bool genannt = leser.Read(L"zuschlag_rg", kurzBez);
  const X_Id gruppe = genannt ? Y_LumoHelper::GetRabattGruppeByKurzBez(kurzBez) : X_Id();
  if (genannt && gruppe.IsNull()) leser.WarnDefault(YTextOf(L"BASESVC_RABATTGRUPPE"), YTextOf(L"KEINEINTRAG"));
  return m_artikelPreis.InitRabattierung(schema, gruppe.IsNull() ? Y_KidFactory::GetKidKeinenEintrag() : gruppe.ToKid(),
                                         {});
}

bool Y_ZuschlagFaktorEntry::InitPreisUndText(const Y_StammdatenLeser& leser) {
  Y_PosExtensionEntryPreisManager preise(this);
  // The order matters: the price is created last, from the evaluation basis and the price basis
  // that the steps before it have dealt with. The first failure ends the chain, and the text is
  // then not begun.
  if (!leser.Check(preise.CreateZuschlagAuswerteBasis(m_artikelPreis, &leser.Data()) &&
                       preise.GetUnterstuetztePreisBasis(m_preisBasis) &&
                       preise.CreatePreisBasis(m_artikelPreis, m_preisBasis, m_artikelZeit),
                   preise.GetError()))
    return false;
  Y_ZuschlagFaktorEntryTextManager texte(this);
  // The text basis is set to typed input before InitLangText gets it together with the text.
  m_textBasis = Y_AtTextBasis::Handeingabe();
  SetLangTextAktuell();
  return leser.Check(texte.InitLangText(m_langText, m_textBasis, &leser.Data()), texte.GetError());
}

// ---- Copies and storage

bool Y_ZuschlagFaktorEntry::CopyFromImportedPosTabEntry(const IPosTabEntry* other) {
  // Without imported data the entry takes over nothing more and the result is false.
  const Y_ExchangeItemClass* daten = CopyImportedBaseData(other, {L"montageart"});
  if (!daten) return false;
  YReadValue(*daten, L"montageart", m_montageArt);
  // Here the add-on comes under anbauid, while ItemFields uses anbauref for the same member.
  // m_anbauKid is not touched.
  if (Y_ID anbau; YReadValue(*daten, L"anbauid", anbau)) m_anbauRef = anbau;
  return true;
}

void Y_ZuschlagFaktorEntry::CopyKindFrom(const IPosTabEntry& other) {
  // The cast is unchecked, so other must be a surcharge. The add-on's ids are copied as they are;
  // MapIds can replace m_anbauKid afterwards.
  const auto& source = static_cast<const Y_ZuschlagFaktorEntry&>(other);
  m_eigene = source.m_eigene;
  m_anbauRef = source.m_anbauRef;
  m_anbauKid = source.m_anbauKid;
  m_fensterRabattierung = source.m_fensterRabattierung;
  m_montageArt = source.m_montageArt;
}

// The fields have no names here, so their order is the format. The number behind each is the
// version that brought it; a new field belongs at the end with the next number, and the 6 above
// has to rise with it.
void Y_ZuschlagFaktorEntry::ArchiveFields(Y_Fields& f, Y_Archive&) {
  const int version = f.Version(StaticClassName(), 6);
  f({}, m_montageArt, 2);
  for (X_Id& kid : m_eigene) f({}, kid, 3);
  f({}, m_fensterRabattierung, 4);
  f({}, m_anbauRef, 5);
  f({}, m_anbauKid, 6);
  // A record of version 4 has no field for an add-on. A null reference with a kid that is not null
  // marks that, and IsAnbauUnbekannt then answers true. A record of version 5 has the reference,
  // only the kid is missing.
  if (version > 0 && version < 5) SetAnbau({}, Y_KidFactory::GetKidKeinenEintrag());
}

void Y_ZuschlagFaktorEntry::ItemFields(Y_Fields& f) {
  f(L"montageart", m_montageArt);
  f(L"fensterrabattierung", m_fensterRabattierung);
  YNullableField(f, L"anbauref", m_anbauRef);
  YNullableField(f, L"anbaukid", m_anbauKid);
  // The ids go under the item key with id behind it, such as warengruppeid. The list follows the
  // item and not the enum, so a plain loop over the index would change the order.
  for (const int i : {WarenGruppe, Erloeskonto, KostenStelle, Provision})  // in the order of the item
    YNullableField(f, s_zuordnungen[i].itemKey + L"id", m_eigene[i]);
  if (f.IsLoading()) return;
  for (std::size_t i = 0; i < m_eigene.size(); ++i) {  // for readers who do not know our ids
    // This looks up the surcharge's own assignment, not the one that its getter would take from
    // the position.
    const Y_Stammsatz* satz = s_zuordnungen[i].find(m_eigene[i].ToKid());
    X_String kurzBez = YGetKurzBez(satz);
    f(s_zuordnungen[i].itemKey, kurzBez);
  }
}
