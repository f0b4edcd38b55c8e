// What a new document begins with.
#include "lumo/documents/IBeleg.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/process/YVorgangManager.h"
#include "lumo/services/YServiceCall.h"
#include "platform/appfw/YRequired.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YAtQorvModulKombination.h"
#include "platform/trade/YAuslieferungTour.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YSatzWeg.h"
#include "platform/trade/YSkontoZahlung.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YZuAbschlag.h"

namespace {
// A question about one partner, whose failure is reported below a message of its own.
class GpFrage {
 public:
  GpFrage(IWorkSpace* workSpace, const Y_ID& gp) : m_call(workSpace, &m_reasons) { m_call.With(L"id", gp); }
  GpFrage& ForText(const Y_AtVKBelegArt& art, const Y_String_Set& sprachen) {
    m_call.With(L"belegart", art.Get()).WithLanguages(sprachen);
    return *this;
  }
  // The answer is gone once Ask returns, so read must not keep a pointer into it. errKey stands
  // for a call without an answer; failures while reading are left to read and YReadItem.
  template <class Read>
  bool Ask(const Y_LStringW& service, const Y_LStringW& errKey, Read read) {
    if (const auto answer = m_call.Ask(Y_ServiceCall::Partysvc, service))
      return YReadItem(answer.get(), [&] { return read(*answer); });
    return YReportError(errKey, {}, m_reasons);
  }

 private:
  // Has to stand before m_call: members are built in the order of their declaration, and the call
  // is given the address of this one.
  Y_Error m_reasons;
  Y_ServiceCall m_call;
};

// Gives back a reader for Ask. It holds text by reference, so text must outlive it, but it has its
// own copy of failure.
auto ReadText(Y_MultiLanguageRTFText& text, const Y_LStringW& failure) {
  return [&text, failure](const Y_ExchangeItemClass& answer) {
    const Y_ExchangeItem* const item = answer.GetItem(L"belegtext");
    // No belegtext in the answer is a success that leaves text as it was; only one that is there
    // and cannot be read is reported.
    return !item || text.FromExchangeItem(item) || YReportError(L"STD_ERROR", {failure});
  };
}

// Brings the getters of the different servers down to one function type, with the entry as its
// base class, so that the table below can hold them side by side.
template <auto GetServer>
const Y_ZuAbschlagBasis* FindIn(const Y_ID& kid) {
  return GetServer().GetEntry(kid);
}

// Each row ties a type name to its lookup and to the message for a kid that is not found.
constexpr struct {
  Y_LStringW type;
  const Y_ZuAbschlagBasis* (*find)(const Y_ID& kid);
  Y_LStringW notFound;
} ZuAbschlagTypen[] = {
    {L"kundenrabatt", FindIn<YGetKundenRabattServer>, L"ERF_ERR_KUNDENRAB_NOT_FOUND_KEY"},
    {L"lieferbedingung", FindIn<YGetLieferartServer>, L"ERF_ERR_LIEFERART_NOT_FOUND_KEY"},
    {L"warengruppenrabatt", FindIn<YGetWarenGruppenRabattServer>, L"ERF_ERR_WARENGRUPPENRABATT_NOT_FOUND_KEY"},
    {L"zuabschlag", FindIn<YGetZuAbschlagServer>, L"ERF_ERR_ZUASCHLAG_NOT_FOUND_KEY"}};

// The first row whose type matches, in whatever case, decides: ZUABSCHLAG is looked up by the last
// row, RABATT fits none and is reported as unknown. A null result has been reported here already.
const Y_ZuAbschlagBasis* FindZuAbschlag(const Y_LStringW& type, const Y_ID& kid) {
  for (const auto& typ : ZuAbschlagTypen) {
    if (typ.type.CompareNoCase(type) != 0) continue;
    const Y_ZuAbschlagBasis* const found = typ.find(kid);
    if (!found) YReportError(typ.notFound, {kid.ToString()});
    return found;
  }
  YReportError(L"ERR_ZUABSCHLAGTYP_UNBEKANNT", {type});
  return nullptr;
}

// A copy from the master data, with the partner's own steps where he has some.
std::unique_ptr<Y_ZuAbschlagBasis> ReadZuAbschlag(const Y_ExchangeItemClass* item) {
  Y_ID kid;
  Y_LStringW type;
  bool eigeneStaffel = false;
  // The checks run from left to right, so a null item is not touched. For gpchanged it is enough
  // that the item is there.
  if (!item || !YReadRequired(*item, L"id", kid) || !YReadRequired(*item, L"type", type) ||
      !item->GetItem(L"gpchanged"))  // which may be null: no steps of his own
    return nullptr;
  YReadValue(*item, L"gpchanged", eigeneStaffel);
  const Y_ZuAbschlagBasis* const stammsatz = FindZuAbschlag(type, kid);
  if (!stammsatz) return nullptr;
  std::unique_ptr<Y_ZuAbschlagBasis> zuAbschlag = stammsatz->CreateCopy();
  if (!eigeneStaffel) return zuAbschlag;
  Y_StaffelRabatt staffel;
  // Steps that are announced but cannot be read fail the whole entry. Falling back on the copied
  // ones would give the partner the general steps in place of his own.
  if (!staffel.FromExchangeItem(item->GetItem(L"staffelrabattliste"))) {
    YReportError(L"YAPPFW_ERR_MISSING_XITEM", {L"staffelrabattliste"});
    return nullptr;
  }
  zuAbschlag->SetStaffelRab(staffel);
  return zuAbschlag;
}
}  // namespace

bool Y_VorgangManager::GetBelegVorbelegungVortext(Y_MultiLanguageRTFText& text, const Y_AtVKBelegArt& art,
                                                  const Y_ID& gp, const Y_String_Set& sprachen) const {
  return GpFrage(m_workSpace, gp)
      .ForText(art, sprachen)
      .Ask(L"$GpVortextForLumo", L"ERF_ERR_VORTEXT_VORBELEGUNG_NOT_FOUND",
           ReadText(text, L"Beleg-Vortext: FromExchangeItem failed"));
}

bool Y_VorgangManager::GetBelegVorbelegungNachtext(Y_MultiLanguageRTFText& text, const Y_AtVKBelegArt& art,
                                                   const Y_ID& gp, const Y_String_Set& sprachen) const {
  return GpFrage(m_workSpace, gp)
      .ForText(art, sprachen)
      .Ask(L"$GpNachtextForLumo", L"ERF_ERR_NACHTEXT_VORBELEGUNG_NOT_FOUND",
           ReadText(text, L"Beleg-Nachtext: FromExchangeItem failed"));
}

// For a partner without a payment term the result is true and both outputs keep their values. kid
// is set before the entry is looked up, so it may have changed even when the result is false.
bool Y_VorgangManager::GetBelegVorbelegungSkontoZahlungsBedingung(Y_SkontoZahlung& zahlung, X_Id& kid,
                                                                  const Y_ID& gp) const {
  const auto read = [&](const Y_ExchangeItemClass& answer) {
    const Y_ExchangeItemClass* const item = answer.GetItemClass(L"zahlungsbedingung");
    if (!item) return true;
    Y_ID found;
    if (!YReadRequired(*item, L"id", found)) return false;
    kid = found;
    const auto* const bedingung = YGetSkontoZahlungServer().GetEntry(found);
    if (!bedingung) return YReportError(L"ERF_ERR_ZAHLBED_NOT_FOUND_KEY", {found.ToString()});
    zahlung = bedingung->GetWert();
    return true;
  };
  return GpFrage(m_workSpace, gp).Ask(L"$ZahlBedForLumo", L"ERF_ERR_ZAHLBED_VORBELEGUNG_NOT_FOUND", read);
}

// Appends to zuAbschlaege without emptying it first. An empty list in the answer is a success, a
// missing one is not.
bool Y_VorgangManager::GetBelegVorbelegungZuAbschlaege(Y_PtrArray<Y_ZuAbschlagBasis>& zuAbschlaege,
                                                       const Y_ID& gp) const {
  const auto read = [&](const Y_ExchangeItemClass& answer) {
    const Y_ExchangeItemSequence* const liste = YRequiredSequence(answer, L"zuabschlagsliste");
    // all_of stops at the first entry that fails: if the second of three does, the first stays in
    // the array and the third is not read.
    return liste && std::ranges::all_of(*liste, [&](const auto& element) {
             return zuAbschlaege.AddTail(ReadZuAbschlag(element->GetExchangeItemClass())) != nullptr;
           });
  };
  return GpFrage(m_workSpace, gp).Ask(L"$ZuAbschlaegeForLumo", L"ERF_ERR_ZUABSCHLAG_VORBELEGUNG_NOT_FOUND", read);
}

bool Y_VorgangManager::GetBelegVorbelegungAusliefergebiet(Y_AuslieferungTour& tour, const Y_ID& gp) const {
  const auto read = [&](const Y_ExchangeItemClass& answer) {
    const Y_ExchangeItemClass* const item = YRequiredClass(answer, L"tourinfo");
    return item && tour.FromExchangeItem(item);
  };
  return GpFrage(m_workSpace, gp)
      .Ask(L"$AuslieferGebietForLumo", L"ERF_ERR_AUSLIEFERGEBIET_VORBELEGUNG_NOT_FOUND", read);
}

bool Y_VorgangManager::GetAktuellesKundenRabattSchema(Y_Rabattschema& schema, const Y_ID& gp) const {
  const auto read = [&](const Y_ExchangeItemClass& answer) {
    const Y_ExchangeItemClass* const item = answer.GetItemClass(L"rabattschema");
    // A partner without a schema is no failure: schema keeps what the caller put in.
    if (!item) return true;
    if (const Y_ExchangeItem* merged = item->GetItem(L"merged_schema"); merged && !schema.FromExchangeItem(merged))
      return false;
    // The name is set after the merged schema has been read, so that a userkey wins over a name
    // that came with it. An empty one changes nothing.
    if (Y_LStringW name; YReadValue(*item, L"userkey", name) && !name.IsEmpty()) schema.SetRabattSchemaName(name);
    return true;
  };
  return GpFrage(m_workSpace, gp).Ask(L"$GpRabattSchemaForLumo", L"ERF_ERR_CURRENT_RABATTSCHEMA_NOT_FOUND", read);
}

bool Y_VorgangManager::GetBelegVorbelegungPosTextSchema(Y_ID& schema, Vorgang vorgang,
                                                        const Y_AtVKBelegArt& art) const {
  X_Id kid;
  // The host can have a form of its own for these kinds.
  if (art.IsValidRechnung() || art.IstLieferschein() || art.IstBetriebsAuftrag())
    Y_LumoServiceCallProcessor::GetBelegPosTxtSchema(m_workSpace, art, kid);
  // The process is asked only if the host gave no kid. Without a process kid stays null, and the
  // result is true all the same.
  if (kid.IsNull() && vorgang) kid = YKidOderKeine(YGetStdPosTextSchemaServer(), vorgang->GetPosTextSchemaId());
  schema = kid.ToKid();
  return true;
}

bool Y_VorgangManager::GetBelegVorbelegungQorvConfig(Y_AtQorvModulKombination& kombination, Vorgang) const {
  kombination = Y_AtQorvModulKombination::FertKapaMawi();  // the only one
  return true;
}

// Only one can be proposed: with several suppliers of data, that of the first.
bool Y_VorgangManager::GetBelegVorbelegungLieferant(X_Id& lieferant, const IBeleg* beleg, Y_Error& error) {
  Y_Kid_Set datengeber;
  // No document or a failed query gives false; a document without suppliers of data gives true and
  // leaves lieferant alone.
  if (!beleg || !beleg->GetContainedDatengeber(datengeber)) return false;
  return datengeber.IsEmpty() || Y_LumoServiceCallProcessor::GetLieferantForDatengeber(
                                     Y_LumoHelper::GetDefaultWorkSpace(), datengeber[0], lieferant, error);
}

// A partner without a kind, or with a misspelt one, would pay no VAT.
bool Y_VorgangManager::ReadMwstBerechnungsArt(const Y_ExchangeItemClass& gp, Y_AtMWSTBerechnungsArt& art,
                                              Y_Error& error) {
  const Y_LStringW key = L"mwstberechnungsart";
  const Y_ExchangeValue* const value = gp.GetItemValue(key);
  // A missing value and a null one both become an empty text, so that both end in the same error.
  // Any other text is judged by Set.
  const Y_LStringW text = value && !value->IsNull() ? value->GetStringValue() : Y_LStringW();
  return text.IsEmpty() ? YFail(error, L"YAPPFW_ERR_MISSING_XVALUE", {key}) : art.Set(text, &error);
}

bool Y_VorgangManager::GetResultingMwstSettings(const Y_AtMWSTBerechnungsArt& art, Y_MwstSettings& settings,
                                                const IRegionalschema* gpSchema, const IRegionalschema* mandantSchema) {
  // Both schemas must be there although only one is used. On false, settings is unchanged.
  if (!gpSchema || !mandantSchema || art.IsEmpty()) return false;
  // The kind decides whose schema counts. System and ID then come from the same one, so that they
  // fit together.
  const IRegionalschema& schema = art.IsBerechnungViaGp() ? *gpSchema : *mandantSchema;
  settings.SetMwstSystem(schema.GetMWSTSystem());
  settings.SetRegionalSchemaID(schema.GetKid());
  settings.SetMwstBerechnungsArt(art);
  return true;
}
