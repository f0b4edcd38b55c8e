/*
 * Archives a working time as a single double, its minutes, with no version before it.
 */
#include "platform/calc/YArbeitsZeit.h"

#include "platform/core/YArchive.h"

void Y_ArbeitsZeit::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const { archive.StoreDouble(m_ArbeitsMinuten); }
void Y_ArbeitsZeit::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) { m_ArbeitsMinuten = archive.LoadDouble(); }
