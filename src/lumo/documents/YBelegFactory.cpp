#include "lumo/documents/YBelegFactory.h"

#include "lumo/boq/YLeistungsVerzeichnis.h"
#include "lumo/boq/YLvAbrechnung.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/documents/YAngebot.h"
#include "lumo/documents/YAuftrag.h"
#include "lumo/documents/YAusgehendeAnfrage.h"
#include "lumo/documents/YAusgehendeBestellung.h"
#include "lumo/documents/YAusgehenderAustauschBeleg.h"
#include "lumo/documents/YBetriebsAuftrag.h"
#include "lumo/documents/YBuergschaftsRechnung.h"
#include "lumo/documents/YEingehendeAnfrage.h"
#include "lumo/documents/YEingehendeBestellung.h"
#include "lumo/documents/YEingehenderAustauschBeleg.h"
#include "lumo/documents/YGutschrift.h"
#include "lumo/documents/YHauptAuftrag.h"
#include "lumo/documents/YLieferschein.h"
#include "lumo/documents/YRechnung.h"
#include "lumo/documents/YSchlussRechnung.h"
#include "lumo/documents/YTeilRechnung.h"
#include "lumo/documents/YVertrag.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSettings.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YKidFactory.h"

namespace {
struct Art {
  Y_LStringW (*className)();
  Y_AtVKBelegArt (*art)();
  std::unique_ptr<IBeleg> (*create)();
  std::unique_ptr<IBeleg> (*createFor)(Y_VkVorgang* vorgang);
};

template <class Beleg>
constexpr Art Row(Y_AtVKBelegArt (*art)()) {
  return {&Beleg::StaticClassName, art,
          []() -> std::unique_ptr<IBeleg> { return std::make_unique<Beleg>(Y_KidFactory::GetNewKid()); },
          [](Y_VkVorgang* vorgang) -> std::unique_ptr<IBeleg> { return std::make_unique<Beleg>(vorgang); }};
}

using A = Y_AtVKBelegArt;
constexpr Art arten[] = {
    Row<Y_Angebot>(A::Angebot),
    Row<Y_Auftrag>(A::Auftrag),
    Row<Y_LeistungsVerzeichnis>(A::Lv),
    Row<Y_HauptAuftrag>(A::HauptAuftrag),
    Row<Y_BetriebsAuftrag>(A::BetriebsAuftrag),
    Row<Y_Lieferschein>(A::Lieferschein),
    Row<Y_LvAbrechnung>(nullptr),
    Row<Y_Rechnung>(A::Rechnung),
    Row<Y_AbschlagsZahlung>(A::AbZahlung),
    Row<Y_TeilRechnung>(A::TeilRechnung),
    Row<Y_SchlussRechnung>(A::SchlussRechnung),
    Row<Y_BuergschaftsRechnung>(A::Buergschaft),
    Row<Y_Gutschrift>(A::Gutschrift),
    Row<Y_Vertrag>(A::Vertrag),
    Row<Y_EingehendeAnfrage>(A::EingehendeAnfrage),
    Row<Y_EingehendeBestellung>(A::EingehendeBestellung),
    Row<Y_EingehenderAustauschBeleg>(A::EingehenderAustauschBeleg),
    Row<Y_AusgehendeAnfrage>(A::AusgehendeAnfrage),
    Row<Y_AusgehendeBestellung>(A::AusgehendeBestellung),
    Row<Y_AusgehenderAustauschBeleg>(A::AusgehenderAustauschBeleg),
};

std::nullptr_t Unbekannt(const Y_LStringW& name) {
  Y_Error error;
  error.AddTailError(L"unbekannte Belegart: " + YExcerpt(name));
  YGetActiveErrorHandler().HandleErrors(error);
  return nullptr;
}

const Art* Finde(const Y_LStringW& className) {
  for (const Art& art : arten)
    if (art.className().CompareNoCase(className) == 0) return &art;
  return Unbekannt(className);
}
}  // namespace

#define Y_CREATE(Kind) \
  std::unique_ptr<Y_##Kind> Y_BelegFactory::Create##Kind() { return std::make_unique<Y_##Kind>(Y_KidFactory::GetNewKid()); }
Y_BELEG_ARTEN(Y_CREATE)
Y_TRANSFERBELEG_ARTEN(Y_CREATE)
#undef Y_CREATE

std::unique_ptr<IBeleg> Y_BelegFactory::CreateBelegByClassName(const Y_LStringW& className) {
  const Art* art = Finde(className);
  return art ? art->create() : nullptr;
}

std::unique_ptr<IBeleg> Y_BelegFactory::CreateBelegByClassName(Y_VkVorgang* vorgang, const Y_LStringW& className) {
  const Art* art = Finde(className);
  return art ? art->createFor(vorgang) : nullptr;
}

std::unique_ptr<IBeleg> Y_BelegFactory::CreateBelegByEnum(const Y_AtVKBelegArt& belegArt) {
  for (const Art& art : arten)
    if (art.art && art.art() == belegArt) return art.create();
  return Unbekannt(belegArt.GetT());
}

std::unique_ptr<IBeleg> Y_BelegFactory::CreateBelegFromArchive(Y_VkVorgang* vorgang, Y_Archive& archive,
                                                               Y_ArchiveInfo* info) {
  Y_LStringW className;
  className.LoadFromArchive(archive, info);
  return CreateBelegByClassName(vorgang, className);
}

std::unique_ptr<IBeleg> Y_BelegFactory::CreateBelegFromExchangeContainer(Y_VkVorgang* vorgang,
                                                                         const Y_ExchangeItem* item,
                                                                         Y_ExchangeContainerInfo*) {
  return YItemClass(item) ? CreateBelegByClassName(vorgang, item->GetName()) : nullptr;
}

std::unique_ptr<IBeleg> Y_BelegFactory::CreateBelegFromXML(const Y_ExchangeItemClass& item) {
  Y_LStringW nummer;
  if (!YReadValue(item, L"belegnr", nummer)) {
    Y_Error error;
    error.AddTailErrKey(L"ERF_ERR_BELEG_CREATION_KEY");
    error.AddTailDetailErrKey(L"YAPPFW_ERR_MISSING_XVALUE", {L"belegnr"});
    YGetActiveErrorHandler().HandleErrors(error);
    return nullptr;
  }
  std::unique_ptr<IBeleg> beleg = CreateBelegByClassName(item.GetName());
  const bool gelesen = beleg && YReadItem(&item, [&] {
                         beleg->SetBelegNummer(nummer);
                         if (Y_LStringW text; YReadValue(item, L"bezeichnung", text)) beleg->SetBezeichnung(text, L"|");
                         if (Y_Date datum; YReadValue(item, L"belegdatum", datum)) beleg->SetBelegDatum(datum);
                         Y_LStringW name;
                         const IUser* user = YReadValue(item, L"bearbeiter", name)
                                                 ? YGetSettings().GetUserManager().GetUser(name)
                                                 : nullptr;
                         beleg->SetBearbeiter(user ? *user : YGetSettings().GetUser());
                         return true;
                       });
  return gelesen ? std::move(beleg) : nullptr;
}
