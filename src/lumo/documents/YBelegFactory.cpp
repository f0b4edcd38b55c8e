/*
 * Makes documents, either new with a fresh id or empty within a process, and picks the class by
 * name, kind value, archive or exchange item. A constexpr table pairs class names with creating
 * functions and kind values: s_belege searches it, and CreateBelegByEnum walks it itself.
 * Y_RowStart decides which constructor runs. CreateBelegFromXML takes the way by name and then
 * fills in the head data. The typed Create methods come from the macro lists and bypass the table.
 */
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
#include "platform/core/YRowFactory.h"

namespace {
// Adds the kind value to a row. It is held as a function to call, so the table can be constexpr,
// and null marks a kind that has no value to be found by.
struct Art : Y_RowKind<IBeleg, Y_VkVorgang> {
  Y_AtVKBelegArt (*art)();
};
// Every row points to an instance of this template. With New the process is ignored and a fresh id
// is drawn; otherwise the document is built on the process and gets no id here.
template <class Beleg>
std::unique_ptr<IBeleg> Create(Y_VkVorgang* vorgang, Y_RowStart start) {
  return start == Y_RowStart::New ? std::make_unique<Beleg>(Y_KidFactory::GetNewKid())
                                  : std::make_unique<Beleg>(vorgang);
}

using A = Y_AtVKBelegArt;
// Y_ART(Angebot, A::Angebot) becomes the name L"Y_Angebot", the function Create<Y_Angebot> and the
// kind function. The name is thus tied to the class: renaming a class also changes the name it is
// found by.
#define Y_ART(Kind, art) {{L"Y_" #Kind, Create<Y_##Kind>}, art}
constexpr Art s_arten[] = {
    Y_ART(Angebot, A::Angebot),
    Y_ART(Auftrag, A::Auftrag),
    Y_ART(LeistungsVerzeichnis, A::Lv),
    Y_ART(HauptAuftrag, A::HauptAuftrag),
    Y_ART(BetriebsAuftrag, A::BetriebsAuftrag),
    Y_ART(Lieferschein, A::Lieferschein),
    Y_ART(LvAbrechnung, nullptr),  // made by its name alone
    Y_ART(Rechnung, A::Rechnung),
    Y_ART(AbschlagsZahlung, A::AbZahlung),
    Y_ART(TeilRechnung, A::TeilRechnung),
    Y_ART(SchlussRechnung, A::SchlussRechnung),
    Y_ART(BuergschaftsRechnung, A::Buergschaft),
    Y_ART(Gutschrift, A::Gutschrift),
    Y_ART(Vertrag, A::Vertrag),
    Y_ART(EingehendeAnfrage, A::EingehendeAnfrage),
    Y_ART(EingehendeBestellung, A::EingehendeBestellung),
    Y_ART(EingehenderAustauschBeleg, A::EingehenderAustauschBeleg),
    Y_ART(AusgehendeAnfrage, A::AusgehendeAnfrage),
    Y_ART(AusgehendeBestellung, A::AusgehendeBestellung),
    Y_ART(AusgehenderAustauschBeleg, A::AusgehenderAustauschBeleg),
};
// Refers to the rows above, so it has to follow them. The text introduces an unknown kind in the
// message.
constexpr Y_RowFactory s_belege(s_arten, L"unbekannte Belegart: ");
}  // namespace

#define Y_CREATE(Kind) \
  std::unique_ptr<Y_##Kind> Y_BelegFactory::Create##Kind() { return std::make_unique<Y_##Kind>(Y_KidFactory::GetNewKid()); }
Y_BELEG_ARTEN(Y_CREATE)
Y_TRANSFERBELEG_ARTEN(Y_CREATE)
#undef Y_CREATE

std::unique_ptr<IBeleg> Y_BelegFactory::CreateBelegByClassName(const Y_LStringW& className) {
  return s_belege.ByClassName(nullptr, className, Y_RowStart::New);
}

std::unique_ptr<IBeleg> Y_BelegFactory::CreateBelegByClassName(Y_VkVorgang* vorgang, const Y_LStringW& className) {
  return s_belege.ByClassName(vorgang, className, Y_RowStart::FromArchive);
}

std::unique_ptr<IBeleg> Y_BelegFactory::CreateBelegByEnum(const Y_AtVKBelegArt& belegArt) {
  // The null check comes first, as a row without a kind function must not be called. The first row
  // with an equal value wins, so two rows must not share one.
  for (const Art& art : s_arten)
    if (art.art && art.art() == belegArt) return art.create(nullptr, Y_RowStart::New);
  return s_belege.Unknown(belegArt.GetT());
}

std::unique_ptr<IBeleg> Y_BelegFactory::CreateBelegFromArchive(Y_VkVorgang* vorgang, Y_Archive& archive,
                                                               Y_ArchiveInfo*) {
  return s_belege.FromArchive(vorgang, archive);
}

std::unique_ptr<IBeleg> Y_BelegFactory::CreateBelegFromExchangeContainer(Y_VkVorgang* vorgang,
                                                                         const Y_ExchangeItem* item,
                                                                         Y_ExchangeContainerInfo*) {
  return s_belege.FromItem(vorgang, item);
}

std::unique_ptr<IBeleg> Y_BelegFactory::CreateBelegFromXML(const Y_ExchangeItemClass& item) {
  Y_LStringW nummer;
  // Read before anything is created: without a number there is no document, and the message names
  // what is lacking.
  if (Y_Error fehlt; !YReadRequired(item, L"belegnr", nummer, &fehlt)) {
    YReportError(L"ERF_ERR_BELEG_CREATION_KEY", {}, fehlt);
    return nullptr;
  }
  // The element's own name is the class name, such as Y_Rechnung. An unknown one gives null, and
  // the reading below is then skipped.
  std::unique_ptr<IBeleg> beleg = CreateBelegByClassName(item.GetName());
  const bool gelesen = beleg && YReadItem(&item, [&] {
                         beleg->SetBelegNummer(nummer);
                         if (Y_LStringW text; YReadValue(item, L"bezeichnung", text)) beleg->SetBezeichnung(text, L"|");
                         if (Y_Date datum; YReadValue(item, L"belegdatum", datum)) beleg->SetBelegDatum(datum);
                         Y_LStringW name;
                         // An editor who is not named, or whom the user manager does not find, is
                         // replaced by the current user. The document therefore gets an editor in
                         // either case.
                         const IUser* user = YReadValue(item, L"bearbeiter", name)
                                                 ? YGetSettings().GetUserManager().GetUser(name)
                                                 : nullptr;
                         beleg->SetBearbeiter(user ? *user : YGetSettings().GetUser());
                         return true;
                       });
  // If reading failed, the half-filled document is destroyed here and the caller gets null.
  return gelesen ? std::move(beleg) : nullptr;
}
