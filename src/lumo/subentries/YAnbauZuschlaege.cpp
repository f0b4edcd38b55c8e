/*
 * Finds out which surcharge factors belong to which attachment of a position, in both directions,
 * and passes an attachment's id, key and kind on to its factors. Nothing is kept between calls: an
 * answer is worked out from the extension list as it is at that moment. YGetZuschlaege on a list
 * holds the rule for sharing out, and YGetAnbau asks it about each candidate, so that both
 * directions follow one rule.
 */
#include "lumo/subentries/YAnbauZuschlaege.h"

#include "lumo/import/YImportedPosExtensionEntry.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"
#include "platform/core/YContains.h"

// Gives an attachment its own id and a factor the id it refers to, so that the two can be compared
// directly. The last cast is unchecked: what is neither of the two known types must be a
// Y_ImportedPosExtensionEntry.
X_Id YGetAnbauId(const IPosExtensionEntry& extension) {
  if (const Y_AnbauEntry* const anbau = extension.GetAnbauEntry()) return anbau->GetInputsvcEntryId();
  if (const Y_ZuschlagFaktorEntry* const zuschlag = extension.GetZuschlagFaktorEntry()) return zuschlag->GetAnbauRef();
  return static_cast<const Y_ImportedPosExtensionEntry&>(extension).GetAnbauId();
}

void YSetAnbauId(IPosExtensionEntry& zuschlag, const X_Id& anbau) {
  if (Y_ZuschlagFaktorEntry* const bekannter = zuschlag.GetZuschlagFaktorEntry()) bekannter->SetAnbauRef(anbau);
  else static_cast<Y_ImportedPosExtensionEntry&>(zuschlag).SetAnbauId(anbau);
}

void YGiveZuschlaege(const std::vector<IPosExtensionEntry*>& zuschlaege, const IPosExtensionEntry& anbau) {
  for (IPosExtensionEntry* const zuschlag : zuschlaege)
    if (Y_ZuschlagFaktorEntry* const bekannter = zuschlag->GetZuschlagFaktorEntry())
      bekannter->SetAnbau(YGetAnbauId(anbau), anbau.GetKid());
}

void YNameAnbauDerGleichen(const IPosExtensionEntry& extension) {
  const Y_ZuschlagFaktorEntry* const zuschlag = extension.GetZuschlagFaktorEntry();
  if (!zuschlag || !zuschlag->HasAnbauRef()) return;
  for (const IPosExtensionEntry* const anbau : *zuschlag->GetOwnerPosition()->GetPosExtensionListe()) {
    if (!anbau->IsAnbauEntry() || YGetAnbauId(*anbau) != zuschlag->GetAnbauRef()) continue;
    // Takes the sharing out as it stands and writes it down. Example: two attachments have two
    // each of four unnamed factors; if the first factor went, the other three would be shared out
    // as two and one, and the former third would move to the first attachment.
    std::vector<IPosExtensionEntry*> gleiche = YGetZuschlaege(*anbau);
    std::erase_if(gleiche, [&](const auto* einer) { return einer->GetArtikelNr() != zuschlag->GetArtikelNr(); });
    YGiveZuschlaege(gleiche, *anbau);
  }
}

const IPosExtensionEntry* YGetAnbau(const IPosExtensionEntry& zuschlag) {
  const X_Id kid = YGetAnbauId(zuschlag);
  if (!zuschlag.IsZuschlagFaktorEntry() || kid.IsNull() || !zuschlag.GetOwnerPosition()) return nullptr;
  const Y_ZuschlagFaktorEntry* const bekannter = zuschlag.GetZuschlagFaktorEntry();
  const X_Id genannter = bekannter ? bekannter->GetAnbauKid() : X_Id();
  const IPosExtensionEntry* vermuteter = nullptr;  // of one that is not in the list yet: the named one, or the first
  for (const IPosExtensionEntry* const extension : *zuschlag.GetOwnerPosition()->GetPosExtensionListe()) {
    if (!extension->IsAnbauEntry() || YGetAnbauId(*extension) != kid) continue;
    if (YContains(YGetZuschlaege(*extension), &zuschlag)) return extension;
    // Reached while no attachment has claimed the factor. The first with the right id is kept
    // until the named one replaces it: with keys 5, 7 and 9 and the name 7, the guess goes from 5
    // to 7 and stays there.
    if (!vermuteter || X_Id(extension->GetKid()) == genannter) vermuteter = extension;
  }
  return vermuteter;
}

std::vector<IPosExtensionEntry*> YGetZuschlaege(const IPosExtensionEntry& anbau) {
  const IPositionEntry* const position = anbau.IsAnbauEntry() ? anbau.GetOwnerPosition() : nullptr;
  if (!position) return {};
  return YGetZuschlaege(*position->GetPosExtensionListe(), &anbau);
}

std::vector<IPosExtensionEntry*> YGetZuschlaege(const Y_PosExtensionListe& liste, const IPosExtensionEntry* anbau) {
  const X_Id kid = anbau ? YGetAnbauId(*anbau) : X_Id();
  if (anbau && kid.IsNull()) return {};  // a foreign one from an older record
  std::vector<const IPosExtensionEntry*> gleiche;
  // Each article number is shared out by itself. The map sorts by number, so the result follows
  // the numbers and not the order of the list.
  std::map<Y_LStringW, std::vector<IPosExtensionEntry*>> nachNummer;
  for (IPosExtensionEntry* const extension : liste) {
    if (YGetAnbauId(*extension) != kid) continue;
    if (!extension->IsAnbauEntry()) nachNummer[extension->GetArtikelNr()].push_back(extension);
    else if (anbau) gleiche.push_back(extension);
  }
  const auto findGenannten = [&](const IPosExtensionEntry* extension) {
    const Y_ZuschlagFaktorEntry* const zuschlag = extension->GetZuschlagFaktorEntry();
    const X_Id genannter = zuschlag ? zuschlag->GetAnbauKid() : X_Id();
    // A factor that names none, or one that is not among the attachments with this id, yields
    // end() and is shared out like the unnamed ones.
    return std::ranges::find_if(gleiche, [&](const auto* einer) { return X_Id(einer->GetKid()) == genannter; });
  };
  std::vector<IPosExtensionEntry*> eigene;
  for (auto& [nummer, zuschlaege] : nachNummer) {
    std::vector<const IPosExtensionEntry*> uebrige = gleiche;  // that no factor of this number names
    std::erase_if(zuschlaege, [&](IPosExtensionEntry* zuschlag) {
      const auto genannter = findGenannten(zuschlag);
      if (genannter == gleiche.end()) return false;
      if (*genannter == anbau) eigene.push_back(zuschlag);
      std::erase(uebrige, *genannter);
      return true;
    });
    // If each attachment is already named by some factor, the unnamed ones are spread over all of
    // them again.
    if (uebrige.empty()) uebrige = gleiche;
    // In equal runs; if there are fewer than attachments, the first have one each.
    const std::size_t platz = std::ranges::find(uebrige, anbau) - uebrige.begin();
    // Five factors and two attachments: i * 2 / 5 gives 0, 0, 0, 1, 1, so three and two. If anbau
    // is null, uebrige is empty, platz and the quotient are both 0, and each factor without an id
    // is taken.
    for (std::size_t i = 0; i < zuschlaege.size(); ++i)
      if (i * uebrige.size() / std::max(zuschlaege.size(), uebrige.size()) == platz) eigene.push_back(zuschlaege[i]);
  }
  return eigene;
}

bool YGiveArtToZuschlaege(const IPosExtensionEntry& anbau, const Y_PosTabEntryArt& bisher) {
  bool ok = true;
  // The attachment must already have its new kind, while bisher is the former one. The &= does not
  // cut the loop short, so a factor that refuses does not keep the following ones from being
  // changed.
  for (IPosExtensionEntry* const zuschlag : YGetZuschlaege(anbau))
    ok &= zuschlag->SetPosArt(zuschlag->GetPosArt()->CreateUnter(*anbau.GetPosArt(), bisher));
  return ok;
}

std::unique_ptr<Y_PosTabEntryArt> YGetArtUnterAnbau(const IPosExtensionEntry& zuschlag,
                                                    std::unique_ptr<Y_PosTabEntryArt> art) {
  // A null kind, or one that is already an option, is returned unchanged without a search for the
  // attachment.
  const IPosExtensionEntry* const anbau = art && !art->IsOption() ? YGetAnbau(zuschlag) : nullptr;
  return anbau && anbau->GetPosArt()->IsOption() ? anbau->GetPosArt()->CreateCopy() : std::move(art);
}
