// The new position that a takeover makes of an old one.
#include "lumo/checkers/YPosTabEntryTakeoverSettingsChecker.h"
#include "lumo/documents/YInTransferBeleg.h"
#include "lumo/documents/YPosUebAuftraege.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/entries/YEntrySteps.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/settlement/YKundenRabattAngleich.h"
#include "lumo/settlement/YPosTabGpPreisAktualisierer.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "lumo/takeover/YPositionsUebernahmeManager.h"
#include "lumo/totals/YBelegPositionsTextAktualisierer.h"
#include "platform/core/YDouble.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YKidFactory.h"

namespace {

// The visitor is taken by forwarding reference, so callers can pass a temporary and it can still
// be asked for its error after the visit. A failure is only reported; the caller gets no answer.
template <class Visitor>
void Prepare(IPositionEntry& kopie, Visitor&& visitor) {  // the copy is used whatever comes of it
  if (!kopie.Visit(visitor)) YReportError(visitor.GetError());
}

void SetStandard(IPosTabEntry& entry) { entry.SetPosArt(std::make_unique<Y_PosTabEntryArtStandard>()); }

// A summed accessory is an option when its sum is. In older documents it also is one where its position was made one:
// who takes that takes both.
bool IsOptionMitPosition(const IZubehoerEntry& summiertes, const IPositionEntry& position) {
  const auto* const zubehoer = dynamic_cast<const Y_ZubehoerEntry*>(&summiertes);
  const Y_SumZubehoerEntry* const summe = zubehoer ? zubehoer->FindSumme() : nullptr;
  // The sum itself counts here, so the accessory can only be an option on account of its position,
  // which the equal kinds show. Without a sum, or with one that is an option itself, the answer is
  // no and the request decides.
  return summe && YZaehlt(*summe) &&
         position.GetPosArt()->GetPosArtBeschreibungKey() == zubehoer->GetPosArt()->GetPosArtBeschreibungKey();
}

}  // namespace

// The steps that can fail work on a copy that belongs to this method alone, so an early return
// simply drops it. The pieces are booked only after the receiver has accepted the position; a
// refusal leaves them unbooked.
bool Y_PositionsUebernahmeManager::TakeAsNew(const Schritt& schritt, Y_StueckWeg& weg, const Y_StatusZeile& vorlage,
                                             std::unique_ptr<Y_PositionsStatus> status) {
  Position position = CreatePositionsKopieForUebernahme(schritt, *vorlage.Position);
  if (!position) return false;
  const Y_InTransferBeleg* transfer = schritt.Von.GetInTransferBeleg();
  if (transfer && !m_partnerPreise.Ersetze(*position, *transfer, schritt.Nach)) return false;
  if (schritt.Lauf.Holds(schritt.Nach, position->GetKid())) {
    position->ResetRefsToSumPosTabEntry();  // else the sums would leave the position that keeps the id
    if (!GiveNeueId(*position)) return false;
  }
  // The state has to be set before TakeOver, which moves the position away.
  position->SetState(std::move(status));
  if (!schritt.Lauf.TakeOver(schritt.Nach, std::move(position))) return false;
  weg.Book(schritt.Lauf);
  return true;
}

// Else nobody could tell what stands below the two positions apart. The parts of a sum of accessories stay those that
// the accessories name.
bool Y_PositionsUebernahmeManager::GiveNeueId(IPositionEntry& kopie) {
  GiveNeueIdsDarunter(kopie);
  return kopie.ChangeIdTo(Y_KidFactory::GetNewKid());
}

void Y_PositionsUebernahmeManager::GiveNeueIdsDarunter(IPositionEntry& position) {
  // Two passes are needed because an entry may refer to one that is visited after it. If A names B
  // and B comes later, a single pass would leave A with the old id of B. Ids that are not in the
  // map, such as that of the position itself, stay as they are.
  std::map<Y_ID, Y_ID> neue;
  Y_LumoVisitorHelper::ForEachEntry(position, [&](IPosTabEntry& entry) {
    if (!entry.IsPosition() && !entry.IsSumFolgeZubehoerEntry()) neue[entry.GetKid()] = Y_KidFactory::GetNewKid();
    return true;
  });
  Y_LumoVisitorHelper::ForEachEntry(position, [&](IPosTabEntry& entry) {
    entry.MapIds([&](const Y_ID& kid) {
      const auto neu = neue.find(kid);
      return neu == neue.end() ? kid : neu->second;
    });
    return true;
  });
}

void Y_PositionsUebernahmeManager::GiveBedarf(IPositionEntry& artikel, const IPositionEntry& summe,
                                              const Y_OffeneStuecke& offene) {
  if (AreDoublesEqual(YGetBedarf(summe, offene), artikel.GetMenge().GetValue()))
    return;  // so its price and text stay, too
  // This is a reference into the article's own data, so the computed need takes effect without
  // being written back. SetDirty follows once the quantity is final.
  Y_ArtikelMenge& menge = artikel.GetDaten().m_artikelMenge;
  YComputeBedarf(menge, summe, offene);
  menge.SetFormelSupport(false);
  artikel.SetDirty(IPosTabEntry::CauseMenge);
}

// Counts the pieces of an option that nobody has asked for: those that could be handed over, less
// the ones this run requests and the ones in andere. With five such pieces, two of them requested
// and another one in andere, the answer is 2.
int Y_PositionsUebernahmeManager::CountUngefragte(const Schritt& schritt, const IPositionEntry& option) const {
  std::set<Y_ID> andere;
  Y_StkUebDataListe stuecke = option.GetUebergebbareStk();
  if (schritt.Nach.IsVertrag()) andere = Y_PosUebAuftraege::GetStuecke(option, &Y_StueckStatus::IsAnVertragUebergeben);
  if (schritt.Nach.IsTransferBeleg()) {  // no piece goes on to a partner
    stuecke = option.GetAnTransferBelegUebergebbareStk();
    andere = Y_PosUebAuftraege::GetStuecke(option, &Y_StueckStatus::IsVerworfen);
    // The receiver's own lines tell what an earlier run brought there, by the predecessor id that
    // each piece carries.
    for (const Y_StatusZeile& zeile :
         schritt.Lauf.FindUebernommene(schritt.Nach, {option.GetKid(), schritt.Von.GetKid(), {}}))
      for (const Y_StueckStatus& stueck : zeile.GetStatus()->GetConstIterator())
        if (!stueck.GetVorgKid().IsNull()) andere.insert(stueck.GetVorgKid().ToKid());
  }
  return int(std::ranges::count_if(stuecke, [&](const Y_PosStkUebData& stueck) {
    return !GetGefragte().Stuecke.Contains(stueck.Kid) && !andere.contains(stueck.Kid);
  }));
}

auto Y_PositionsUebernahmeManager::CreatePositionsKopieForUebernahme(const Schritt& schritt,
                                                                     const IPositionEntry& vorlage) const -> Position {
  using Checker = Y_PosTabEntryTakeoverSettingsChecker;
  Y_PosTab* ziel = schritt.Nach.GetPositionsDaten();
  const bool mitSummen = !Applies(OhneSummenPosition) && !HatAndereSummen(schritt, vorlage);
  // A request for the whole document is not enough: where a rule or differing terms forbid sums,
  // the position is still treated as taken by itself.
  const bool komplett = schritt.Auftrag.Komplett && mitSummen;
  Position kopie = ziel ? vorlage.CreateCopy(ziel) : nullptr;
  if (kopie && !komplett && kopie->IsSumPosTabEntry()) {
    kopie = Y_BelegManager::ConvertSumPosTabEntryToArtikelEntry(ziel, kopie.get());
    // Tells for each position how many of its pieces the new article need not cover. For an option
    // below a sum that counts, these are the pieces nobody asked for; otherwise they are the ones
    // that the run discards.
    const auto unbenoetigte = [&](const IPositionEntry& position) {
      if (YZaehlt(vorlage) && !YZaehlt(position)) return CountUngefragte(schritt, position);
      return int(std::ranges::count_if(position.GetVerwerfbareStk(), [&](const Y_PosStkUebData& stueck) {
        return GetGefragte().Verworfene.Contains(stueck.Kid);  // later in this run
      }));
    };
    if (kopie) GiveBedarf(*kopie, vorlage, unbenoetigte);
  }
  if (!kopie) return nullptr;

  // The position may be of a document behind the source.
  const IBeleg* herkunft = vorlage.GetBeleg();
  // Noted before any step below turns an option into a standard entry; afterwards the copy would
  // no longer show what had been one.
  const auto optionen = Y_PosUebAuftraege::GetOptionen(*kopie);
  if (Applies(OhneAlternative) && kopie->IsAlternativ()) SetStandard(*kopie);
  // Taken by itself, it joins only the sum of its accessories that has come before it.
  const bool bleibtSummiert = komplett || (mitSummen && HatSummeVon(schritt, vorlage));
  // A position can keep its summed accessories without komplett, but not the other way round.
  Prepare(*kopie, Checker(bleibtSummiert ? Checker::Keep : Checker::Einzeln, ziel));
  if (!komplett) kopie->ResetRefsToSumPosTabEntry();
  kopie->ResetRefsToKonstruktionsVarEntry();  // the variants stay behind
  if (IsGpWaehrungDifferent(herkunft, &schritt.Nach)) Prepare(*kopie, Y_PosTabGpPreisAktualisierer());
  if (Y_Error error; herkunft && !YGleicheKundenRabatteAn(*kopie, *herkunft, schritt.Nach, error)) YReportError(error);
  DecideAlternativen(*kopie, vorlage, schritt.Auftrag);
  PrepareForEmpfaenger(schritt, *kopie);
  // Has to follow DecideAlternativen and PrepareForEmpfaenger, so that the copy is compared in its
  // final kinds with the options noted above.
  Y_PosUebAuftraege::ReportVerkaufte(*kopie, optionen);
  if (Applies(MitTerminen)) Y_EntrySteps::TakeTermine(*kopie, vorlage);
  // The text comes last, so that it is made from the prices, kinds and dates that the steps above
  // have left.
  if (Applies(TextNeu) && IsPosTextSchemaDifferent(herkunft, &schritt.Nach))
    Prepare(*kopie, Y_BelegPositionsTextAktualisierer(ziel, nullptr));
  return kopie;
}

// The accessories are judged in the original: in the copy, the checker has changed their kinds and marks.
void Y_PositionsUebernahmeManager::DecideAlternativen(IPositionEntry& kopie, const IPositionEntry& vorlage,
                                                      const Y_PosUebData& auftrag) const {
  if (Applies(OhneAlternativAnbau))
    for (IPosExtensionEntry* extension : *kopie.GetPosExtensionListe())
      if (extension->IsAlternativ()) SetStandard(*extension);

  // Looping over the original's list also allows accessories to be deleted from the copy on the
  // way.
  for (const IZubehoerEntry* original : *vorlage.GetZubehoerListe()) {
    const bool offen = (Applies(OhneAlternativZubehoer) && original->IsAlternativ()) ||
                       (Applies(OhneBedarfsZubehoer) && original->IsBedarf());
    // The lookup relies on the copy still having the ids of the original; TakeAsNew gives new ones
    // only afterwards. An accessory that the copy lacks is passed over.
    IZubehoerEntry* zubehoer =
        offen && original->IsSummiertesZubehoer() ? kopie.FindZubehoer(original->GetKid()) : nullptr;
    if (!zubehoer) continue;
    // MitBedarf, when set, overrules MitAlternativen for accessories that are Bedarf, even if they
    // are alternative as well. With MitBedarf false and MitAlternativen true, these are not chosen
    // but other alternatives are; with MitBedarf unset, both follow MitAlternativen.
    const bool gewaehlt =
        original->IsBedarf() ? auftrag.MitBedarf.value_or(auftrag.MitAlternativen) : auftrag.MitAlternativen;
    if (!gewaehlt && !IsOptionMitPosition(*original, vorlage)) {
      // The accessory is released from its sum while it still exists. After the deletion the
      // pointer must not be used, so the id comes from the original.
      zubehoer->ResetSummiertesZubehoer();
      kopie.DeleteZubehoer(original->GetKid());
    } else {
      SetStandard(*zubehoer);
    }
  }
}
