#pragma once
#include "lumo/fwd.h"
#include "platform/core/YID.h"

// The steps of which the kinds of entries make their life-cycle hooks. Each answers false when the entry is in no
// table. copy: the settings when the entry came as a copy, else null.
struct Y_EntrySteps {
  // By the agent of its kind, unless it shall keep its number and no other has that one
  static bool NumberPosition(IPositionEntry& position, bool keep);
  // And with its internal and LV numbers, which may be double
  static bool NumberPositionThreefold(IPositionEntry& position, const Y_LumoCopySettings* copy);
  static bool NumberZubehoer(IZubehoerEntry& zubehoer);

  // An entry that comes from elsewhere, with all below it: its prices hold the currencies of its document, which go
  // with that, and from now on those of its owner or table.
  static void TakeWaehrungen(IPosTabEntry& entry);

  // The document's discounts and calculation; an agreed price stays
  static bool ApplySchemata(IPosTabEntry& entry, const Y_LumoCopySettings* copy);
  // Keys that the document knows; offset entries take their owner's, unless they shall cost what they did
  static bool ResolveMwst(IPosTabEntry& entry, const Y_LumoCopySettings* copy = nullptr);
  static bool CheckMwstAfterUebernahme(IPosTabEntry& entry);  // for the entries below too
  // Offset, an entry is taxed like its owner, with those that are offset into it. Keys of its own wait in the reserve
  // text until it is shown again, by their names: those another company has, too.
  static void TakeMwstOfOwnerIfVerrechnet(IPosTabEntry& entry);
  static void AlignMwst(IPosTabEntry& entry);  // the same for all below it, too, which have just got keys of their own
  static void RestoreEigeneMwst(IPosTabEntry& entry);
  // The same for one that comes from below another entry: the keys that it had from there were never its own.
  static void TakeMwstOfNeuemOwner(IPosTabEntry& entry, const IPosTabEntry* bisheriger);
  static bool EnterTable(IPositionEntry& position, const Y_LumoCopySettings* copy);     // number and VAT keys alone
  static bool EnterPosition(IZubehoerEntry& zubehoer, const Y_LumoCopySettings* copy);  // number, schemes and VAT keys
  static void KeepMengeMitTeilen(IPosTabEntry* entry);  // as they are now: none of them follows any more
  static bool FillBerModusByOwner(const IPosTabEntry& entry, Y_BerModus& modus);  // one of the technique, not answered

  // When it is delivered and installed. What a position has only from its document gives way to a day of the new one.
  static void TakeTermine(IPositionEntry& position, const IPositionEntry& von);

  // The summed positions that sum it
  static void JoinSumPositionen(const Y_PositionEntry& position);  // again, after it was split off or taken out
  static void LeaveSumPositionen(const Y_PositionEntry& position);

  // The hooks of the entries in a list. The first two stop at one that fails; a deletion reaches all.
  template <class Liste>
  static bool AfterInsert(const Liste& liste, const Y_LumoCopySettings* copy) {
    return std::ranges::all_of(liste,
                               [&](auto* entry) { return copy ? entry->DoAfterCopy(*copy) : entry->DoAfterInsert(); });
  }
  // Accessories that come with their position keep their numbers, when these ascend.
  static bool AfterInsert(const Y_ZubehoerListe& zubehoere, const Y_LumoCopySettings* copy);
  template <class Liste>
  static bool AfterUebernahme(const Liste& liste) {
    return std::ranges::all_of(liste, [](auto* entry) { return entry->DoAfterUebernahme(); });
  }
  template <class Liste>
  static bool AfterDelete(const Liste& liste) {
    bool ok = true;
    for (auto* entry : liste) ok &= entry->DoAfterDelete();
    return ok;
  }

  // Below the copy of a position on which an editor works: nobody hears of its changes until it goes into the table.
  static bool IsInArbeitskopie(const IPosTabEntry& entry);
  static bool IsInTabelle(const IPosTabEntry& entry);  // itself, at any level, while that hears of changes

  // From an item of a bill of quantities
  // The reference and the short text, and the long text where its table hands that on
  static bool TakeLvBezug(IPositionEntry& position, const ILvTabEntry* lv);
  static void TakeLvBezug(IPositionEntry& position, const ILvTabEntry& lv, bool mitLangText);
  static void TakeLvText(IPosTabEntry& entry, const ILvTabEntry& lv);  // as a hand-entered one
  // The customer has written it, and reads it again. In his language stands only what master data say to anybody.
  static void GibKundenSeinenText(IPosTabEntry& entry, const Y_LStringW& gelesenIn);  // the language it was put under
  // Of a line that came by a file: its own text is in the company's language, and whoever has checked it may have added
  // one for the customer. In other languages it follows the form.
  static Y_LStringW GetSprachenVonHand(const IPosTabEntry& entry);  // "de;en;datei;"
  static constexpr Y_LStringW AusDatei = L"datei";  // in that list, until the text was compared with that of the form
  static bool TakeLvMenge(IPosTabEntry& entry, const ILvTabEntry& lv, bool checkUnit,
                          double anderswo = 0);  // without what others have of it; false: reported

  static bool ReportNotFound(const Y_LStringW& kind, const Y_ID& kid);  // false
};
