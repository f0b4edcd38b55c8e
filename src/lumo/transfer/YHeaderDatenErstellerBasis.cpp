/*
 * Collects the master data records that transfer data refer to in the lists of a header.
 * InsertXSeqKeys has to run first, since entries are only put into lists that exist. After that,
 * Verweise hands each record to AddName, which skips repeats, finds the key through KeyVon if none
 * was given, and stores it with AddKeyToList. Failures on this path stay in m_complete.
 */
#include "lumo/transfer/YHeaderDatenErstellerBasis.h"

#include "lumo/postab/YLumoHelper.h"
#include "lumo/transfer/YVerweise.h"
#include "platform/appfw/YSettings.h"
#include "platform/calc/IVorgabeZeiten.h"
#include "platform/calc/YZuordnung.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YPreisDBSchema.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {
// A kind without a case here yields null, and AddName then drops the record silently unless its
// key was given. Think of this when adding a list to the header.
X_String KeyVon(Y_HeaderListe liste, const Y_ID& kid) {  // null: no such record
  switch (liste) {
    using enum Y_HeaderListe;
    case GpRelation:
    case Empfaenger: return Y_LumoHelper::GetGpKey(Y_LumoHelper::GetDefaultWorkSpace(), kid);
    case Bearbeiter: return YGetKurzBez(YGetSettings().GetUserManager().GetUser(kid));
    case PosTextSchema: return YGetStdPosTextSchemaServer().GetKurzBez(kid);
    case BelegTextSchema: return YGetStdBelegTextSchemaServer().GetKurzBez(kid);
    case RabGruppe: return YGetRabattGruppenServer().GetKurzBez(kid);
    case WarenGruppen: return YGetWarenGruppenServer().GetKurzBez(kid);
    case ProviGruppen: return YGetProvisionsGruppenServer().GetKurzBez(kid);
    case ErloesKonto: return YGetErloesKontenServer().GetKurzBez(kid);
    case FibuKostenstellen: return YGetFIBUKostenStelleServer().GetKurzBez(kid);
    case MwstKey: return YGetMWSTKeySystemServer().GetKurzBez(kid);
    case MwstRegSchemaKey:
    case EmpfaengerRegSchema: return YGetRegionalschemaServer().GetKurzBez(kid);
    case KostenStellen: return YGetKostenStellenServer().GetKurzBez(kid);
    case DbSchema: return YGetPreisDBSchemaServer().GetKurzBez(kid);
    case Land: return YGetLandServer().GetKurzBez(kid);
    case Datengeber: return YGetDatengeberServer().GetKurzBez(kid);
    case Text: return YGetCETextServer().GetKurzBez(kid);
    case ArbeitsPlatz:
      if (const IVorgabeZeiten* platz = YGetVorgabeZeitenServer().GetEntry(kid)) return MakeString(platz->GetNummer());
      return {};
    default: return {};  // the others come with their key
  }
}
}  // namespace

// m_header is bound to the item that m_eigener owns. This works only because m_eigener is
// declared, and so initialised, before it.
Y_HeaderDatenErstellerBasis::Y_HeaderDatenErstellerBasis(IWorkerThread* thread)
    : Y_Visitor(thread), m_eigener(std::make_unique<Y_ExchangeItemClass>(L"lumo_header")), m_header(*m_eigener) {}

bool Y_HeaderDatenErstellerBasis::InsertXSeqKeys() {
  m_header.AddVersionEntry(s_version);
#define Y_LISTE(Name, Liste, Element) m_header.AddNew<Y_ExchangeStringKeySequence>(Liste);
  Y_HEADER_LISTEN(Y_LISTE)
#undef Y_LISTE
  return true;
}

bool Y_HeaderDatenErstellerBasis::AddKeyToList(const Y_LStringW& key, const Y_ID& kid, const Y_LStringW& element,
                                               const Y_LStringW& name) {
  Y_ExchangeItem* const item = m_header.GetItem(name);
  Y_ExchangeStringKeySequence* const liste = item ? item->GetExchangeStringKeySequence() : nullptr;
  // One return for two cases: false if the list is missing, true if the key is already in it.
  if (!liste || liste->GetItemByKey(key)) return liste;
  auto eintrag = std::make_unique<Y_ExchangeItemClass>(element);
  eintrag->AddItem(L"lumo_refkey", key);
  eintrag->AddItem(L"lumo_refid", kid);
  return liste->AddItem(key, std::move(eintrag));
}

Y_Verweise Y_HeaderDatenErstellerBasis::Verweise() {
  return Y_Verweise([this](Y_HeaderListe liste, Y_ID& kid, const X_String& key) { AddName(liste, kid, key); });
}

void Y_HeaderDatenErstellerBasis::AddName(Y_HeaderListe liste, const Y_ID& kid, const X_String& bekannt) {
#define Y_LISTE(Name, Liste, Element) {Liste, Element},
  // Table and enum come from the same macro, so the enum value is the index: GpRelation is 0 and
  // finds "gprelationliste".
  static constexpr std::pair<Y_LStringW, Y_LStringW> namen[] = {Y_HEADER_LISTEN(Y_LISTE)};
#undef Y_LISTE
  // Has to come before the record is marked below, or the later call that brings the key would be
  // taken for a repeat.
  if (liste == Y_HeaderListe::Anbauten && bekannt.IsNull()) return;  // from a surcharge; its attachment has the key
  // Marked before the key is looked up, so an unknown record is searched for only once.
  if (!m_genannt.emplace(liste, kid).second) return;
  const X_String key = bekannt.IsNull() ? KeyVon(liste, kid) : bekannt;
  if (!key.IsNull()) m_complete &= AddKeyToList(key.GetValue(), kid, namen[int(liste)].second, namen[int(liste)].first);
  else if (liste == Y_HeaderListe::GpRelation || liste == Y_HeaderListe::Empfaenger)
    m_complete = false;  // the partner module has said why
}
