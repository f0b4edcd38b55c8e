#pragma once
#include "lumo/fwd.h"
#include "platform/core/XDataType.h"

// Which surcharge factors of a position belong to which of its attachments, imported entries included: by the id of the
// type, or until somebody has matched the attachment by that of its number in the foreign window. Of attachments that
// share an id a factor names its own. In older records, and while they are imported, those without share the factors of
// each article number in equal runs: of four, the first two belong to the first of two.
X_Id YGetAnbauId(const IPosExtensionEntry& extension);  // null: a factor of the position itself
void YSetAnbauId(IPosExtensionEntry& zuschlag, const X_Id& anbau);
void YGiveZuschlaege(const std::vector<IPosExtensionEntry*>& zuschlaege, const IPosExtensionEntry& anbau);
void YNameAnbauDerGleichen(const IPosExtensionEntry& zuschlag);           // before it goes: else the runs are others
const IPosExtensionEntry* YGetAnbau(const IPosExtensionEntry& zuschlag);  // null: none, or it is itself one
std::vector<IPosExtensionEntry*> YGetZuschlaege(const IPosExtensionEntry& anbau);
std::vector<IPosExtensionEntry*> YGetZuschlaege(const Y_PosExtensionListe& liste, const IPosExtensionEntry* anbau);

// How the kind of a position reaches them: what an attachment becomes, its factors become too, and nobody buys the
// colour of a shutter that is only offered.
bool YGiveArtToZuschlaege(const IPosExtensionEntry& anbau, const Y_PosTabEntryArt& bisher);
std::unique_ptr<Y_PosTabEntryArt> YGetArtUnterAnbau(const IPosExtensionEntry& zuschlag,
                                                    std::unique_ptr<Y_PosTabEntryArt> art);
