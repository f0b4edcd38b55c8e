/*
 * Translates ids of master data into short names and back, reloads the servers that hold these
 * data, and lends the default workspace's connection to a local one. The name and reload functions
 * are expanded from the lists in the header, so a new row there brings its declaration and
 * definition together. Two reserved ids have texts of their own, which both directions of the
 * translation try before they use a record.
 */
#include "lumo/postab/YLumoHelper.h"

#include "platform/appfw/YUcServer.h"
#include "platform/calc/IVorgabeZeiten.h"
#include "platform/core/YFormatServer.h"
#include "platform/core/YKidFactory.h"
#include "platform/screen/YResource.h"
#include "platform/store/IWorkSpace.h"
#include "platform/trade/IEinheit.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YMWSTSystem.h"
#include "platform/trade/YStammdaten.h"
#include "platform/trade/YYtradeModulHelper.h"

namespace {

struct Sonderfall {
  Y_ID kid;
  Y_LStringW textKey;
};
constexpr Sonderfall s_sonderfaelle[] = {{Y_KidFactory::GetKidKeinenEintrag(), L"KEINEINTRAG"},
                                         {Y_KidFactory::GetKidAlleEintraege(), L"ALLE"}};

X_String KurzBez(const Y_ID& kid, const Y_Stammsatz* satz) {
  for (const Sonderfall& fall : s_sonderfaelle)
    if (kid == fall.kid) return YTextOf(fall.textKey);
  return YGetKurzBez(satz);
}

X_Id Kid(const Y_LStringW& kurzBez, const Y_Stammsatz* satz) {
  // The name is compared with the displayed text, not with its key. A record whose short name
  // equals one of these texts, whatever the case, is therefore not found by name.
  for (const Sonderfall& fall : s_sonderfaelle)
    if (kurzBez.CompareNoCase(YTextOf(fall.textKey)) == 0) return fall.kid;
  return YGetKid(satz);
}

}  // namespace

// The lookup is an argument, so it runs before the reserved ids are tested: the servers are asked
// for those ids and texts too.
#define Y_GETTER(Bez, ByBez, Server) \
  X_String Y_LumoHelper::Bez(const Y_ID& kid) { return KurzBez(kid, Server().GetEntry(kid)); } \
  X_Id Y_LumoHelper::ByBez(const Y_LStringW& kurzBez) { return Kid(kurzBez, Server().GetEntryByKurzBez(kurzBez)); }
Y_LUMO_KURZBEZEN(Y_GETTER)
#undef Y_GETTER
#define Y_GETTER(Operation, Server) bool Y_LumoHelper::Operation() { return Server().Reload(); }
Y_LUMO_RELOADS(Y_GETTER)
#undef Y_GETTER

IWorkSpace* Y_LumoHelper::GetDefaultWorkSpace() {
  const Y_UseCase* const useCase = YGetUcServer().GetUseCase(L"Y_Uc_Lumo_Bp");
  return useCase ? useCase->GetWorkSpace() : nullptr;
}

void Y_LumoHelper::InitLokalWorkSpace(IWorkSpace& lokal) {
  const IWorkSpace* const standard = GetDefaultWorkSpace();
  // Without a default workspace the local one stays as it was, and the caller is not told.
  if (!standard) return;
  lokal.SetDatabase(standard->GetDatabase());
  lokal.SetUser(standard->GetUser());
}

Y_LStringW Y_LumoHelper::ToString(double wert, const IEinheit* einheit) {
  // A unit without a format name counts like no unit: two decimals.
  return einheit && !einheit->GetFormatName().IsEmpty() ? einheit->GetFormat()->ToString(wert) : MakeString(wert, 2);
}
