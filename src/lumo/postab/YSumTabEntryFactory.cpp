#include "lumo/postab/YSumTabEntryFactory.h"

#include "lumo/postab/YKlassenFabrik.h"
#include "lumo/totalstable/YAbschlagZahlungsEntry.h"
#include "lumo/totalstable/YBruttoSummenEntry.h"
#include "lumo/totalstable/YGewaehrleistungsEinbEntry.h"
#include "lumo/totalstable/YImportedZuAbschlagEntry.h"
#include "lumo/totalstable/YKundenRabattEntry.h"
#include "lumo/totalstable/YLieferartEntry.h"
#include "lumo/totalstable/YMwstSummenEntry.h"
#include "lumo/totalstable/YNettoSummenEntry.h"
#include "lumo/totalstable/YPositionsSummenEntry.h"
#include "lumo/totalstable/YPositionsSummenUnrabattiertEntry.h"
#include "lumo/totalstable/YRabattSummenEntry.h"
#include "lumo/totalstable/YSicherheitsEinbEntry.h"
#include "lumo/totalstable/YTeilRechnungsEntry.h"
#include "lumo/totalstable/YWarenGruppenRabattEntry.h"
#include "lumo/totalstable/YZahlBarSummenEntry.h"
#include "lumo/totalstable/YZahlBarTeilSummenJeMwstEntry.h"
#include "lumo/totalstable/YZuAbschlagEntry.h"
#include "lumo/totalstable/YZuAbschlagNachMwstEntry.h"

namespace {

#define Y_KLASSE(Kind) {L"Y_" #Kind, Fabrik::Create<Y_##Kind>},

namespace Alle {
using Fabrik = Y_KlassenFabrik<ISumTabEntry, Y_SumTab>;
constexpr Fabrik::Klasse klassen[] = {Y_SUMTABENTRY_ARTEN(Y_KLASSE)};
constexpr Fabrik fabrik(klassen, L"SumTabEntry");
}  // namespace Alle

#define Y_VOR_MWST(K) \
  K(WarenGruppenRabattEntry) K(KundenRabattEntry) K(LieferartEntry) K(ZuAbschlagEntry) K(SicherheitsEinbEntry) \
  K(ImportedZuAbschlagEntry)

namespace VorMwst {
using Fabrik = Y_KlassenFabrik<Y_ZuAbschlagVorMwstEntry, Y_SumTab>;
constexpr Fabrik::Klasse klassen[] = {Y_VOR_MWST(Y_KLASSE)};
constexpr Fabrik fabrik(klassen, L"SumTabEntry");
}  // namespace VorMwst

}  // namespace

// CreateNettoSummenEntry and the like
#define Y_CREATE(Kind) \
  std::unique_ptr<Y_##Kind> Y_SumTabEntryFactory::Create##Kind(Y_SumTab* owner) { \
    return std::make_unique<Y_##Kind>(Y_KidFactory::GetNewKid(), owner); \
  }
Y_SUMTABENTRY_ARTEN(Y_CREATE)

std::unique_ptr<ISumTabEntry> Y_SumTabEntryFactory::CreateEntryByClassName(Y_SumTab* owner, const Y_LStringW& name) {
  return Alle::fabrik.ByClassName(owner, name, true);
}

std::unique_ptr<Y_ZuAbschlagVorMwstEntry> Y_SumTabEntryFactory::CreateZuAbschlagVorMwstEntryByClassName(
    Y_SumTab* owner, const Y_LStringW& name) {
  return VorMwst::fabrik.ByClassName(owner, name, true);
}

std::unique_ptr<ISumTabEntry> Y_SumTabEntryFactory::CreateEntryByClassNameIntern(Y_SumTab* owner,
                                                                                 const Y_LStringW& name) {
  return Alle::fabrik.ByClassName(owner, name, false);
}

std::unique_ptr<ISumTabEntry> Y_SumTabEntryFactory::CreateEntryFromArchive(Y_SumTab* owner, Y_Archive& archive,
                                                                           Y_ArchiveInfo*) {
  return Alle::fabrik.FromArchive(owner, archive);
}

std::unique_ptr<ISumTabEntry> Y_SumTabEntryFactory::CreateEntryFromExchangeContainer(Y_SumTab* owner,
                                                                                     const Y_ExchangeItem* item,
                                                                                     Y_ExchangeContainerInfo*) {
  return Alle::fabrik.FromItem(owner, item);
}
