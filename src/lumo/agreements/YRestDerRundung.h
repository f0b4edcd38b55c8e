#pragma once
#include <vector>

#include "lumo/fwd.h"
#include "platform/fwd.h"

// Who types a round gross sum gets a line that makes it so. It does so once for the whole: the first document made from
// that has all of the line, and a later one what a sum that was agreed on since differs by.

// Does the line make a sum round, that of the document or of one that it comes from?
bool YIsRundung(const ISumTabEntry& zeile, const IBeleg& beleg);
// Does the whole ask for another sum by now than all that bill it and this document together?
bool YIsAndersGerundet(const ISumTabEntry& rundung, const IBeleg& ganzer, const IBeleg& beleg);
// What others have charged of it is theirs: the line gets the rest. False: there is none.
bool YLeaveRestDerRundung(ISumTabEntry& rundung, const IBeleg& ganzer, const IBeleg& beleg, Y_Error& hinweis);
// The whole may have been called off before its main order billed something itself: both were promised all of the line.
// Which others have charged it, too? None: it is no more than they leave.
std::vector<const IBeleg*> YGetDoppeltRundende(const ISumTabEntry& rundung, const IBeleg& ganzer, const IBeleg& beleg);

bool YSindNurCents(const Y_Currency& betrag, const Y_SumTab& summen);  // YRundungsAusgleich.h sees to them
