/*
 * Translates the ids of another company into those of this one. PrepareErsetzungsMap must run
 * first: it reads the lists of the header and lets Remember fill m_ersetzungen, from which the
 * ReplaceRef methods then answer.
 */
#include "lumo/transfer/YReferenzAktualisiererBasis.h"

#include "lumo/transfer/YHeaderDatenErstellerBasis.h"
#include "lumo/transfer/YVerweise.h"
#include "platform/appfw/YRequired.h"
#include "platform/core/YKidFactory.h"

namespace {
// These two ids need no translation, so ReplaceRef lets them through without a look at the map.
bool AppliesEverywhere(const Y_ID& kid) {
  return kid == Y_KidFactory::GetKidKeinenEintrag() || kid == Y_KidFactory::GetKidAlleEintraege();
}
}  // namespace

Y_ReferenzAktualisiererBasis::Y_ReferenzAktualisiererBasis(const Y_ExchangeItemClass* header, IWorkerThread* thread)
    : Y_Visitor(thread),
      m_header(header),
      m_headerVersion(header ? header->CheckVersionRange(1, Y_HeaderDatenErstellerBasis::s_version) : -1) {}

bool Y_ReferenzAktualisiererBasis::PrepareErsetzungsMap(const Y_String_Array& listen) {
  // Without a header the version is -1, so this test also keeps m_header from being used when it
  // is null.
  if (m_headerVersion < 0) return false;
  for (const Y_LStringW& name : listen) {
    const Y_ExchangeItem* const item = m_header->GetItem(name);
    const Y_ExchangeStringKeySequence* const liste = item ? item->GetExchangeStringKeySequence() : nullptr;
    if (!liste) return YFail(GetError(), L"YAPPFW_ERR_MISSING_XITEM", {name});
    for (const auto& element : *liste)
      if (YItemClass(element.get())) Remember(*YItemClass(element.get()));
  }
  return true;
}

// "No entry" may take the place of an account or a group. Goods without a VAT key would be billed at the usual rate.
void Y_ReferenzAktualisiererBasis::Remember(const Y_ExchangeItemClass& element) {
  Y_ID alt, neu;
  if (!YReadRequired(element, L"lumo_refid", alt, &GetError())) return;
  // An id that cannot be resolved stays out of the map, so a later ReplaceRef for it fails with a
  // hint. If an old id comes twice, the last replacement counts.
  const bool gefunden = YReadValue(element, L"lumo_refidnew", neu) && neu.IsValid();
  if (gefunden && !(neu == Y_KidFactory::GetKidKeinenEintrag() && element.Equals(L"mwstkey"))) m_ersetzungen[alt] = neu;
  else GetError().AddTailErrKey(L"ERF_ERR_LUMO_IMPORT_KEY_RESOLVE", {alt.ToString(), element.GetName()});
}

bool Y_ReferenzAktualisiererBasis::ReplaceRef(const Y_ID& alt, Y_ID& neu) {
  const auto ersatz = m_ersetzungen.find(alt);
  if (!AppliesEverywhere(alt) && ersatz == m_ersetzungen.end())
    return YFail(GetHint(), L"REFCHECKMSG_REF_CHANGE_FAILED", {alt.ToString()});
  neu = AppliesEverywhere(alt) ? alt : ersatz->second;
  return true;
}

bool Y_ReferenzAktualisiererBasis::ReplaceRef(const X_Id& alt, X_Id& neu) {
  // Here "neu" is not written although the result is true, so it keeps what the caller put in.
  if (alt.IsNull() || AppliesEverywhere(alt.GetValue())) return true;
  Y_ID ersatz;
  if (!ReplaceRef(alt.GetValue(), ersatz)) return false;
  neu = ersatz;
  return true;
}

Y_Verweise Y_ReferenzAktualisiererBasis::Verweise() {
  // If the replacement fails, the id stays as it was and only the hint tells of it. The function
  // holds "this" and must not outlive the object.
  return Y_Verweise([this](Y_HeaderListe, Y_ID& kid, const X_String&) { ReplaceRef(kid, kid); });
}
