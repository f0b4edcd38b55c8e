/*
 * Writes a position's status to the binary archive and to exchange items, and reads both back. In
 * either form the pieces pass through the same pair of list helpers, so an exchange item carries
 * the archive's list as a blob. The archive record has a version, and its reader consumes the
 * fields of older layouts in their old order. On both ways in, the counts are built anew once the
 * pieces are in place.
 */
#include "lumo/process/YBaunummer.h"
#include "lumo/status/YPositionsStatus.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YRecord.h"
#include "platform/core/YStored.h"

namespace {

using Stuecke = std::vector<Y_StueckStatus>;

// The size goes first, as LoadStuecke has nothing else to tell it where the list ends.
void StoreStuecke(Y_Archive& archive, const Stuecke& stuecke) {
  archive.StoreInt32(std::int32_t(stuecke.size()));
  for (const Y_StueckStatus& stueck : stuecke) stueck.StoreToArchive(archive);
}

Stuecke LoadStuecke(Y_Archive& archive) {
  Stuecke stuecke;
  for (int count = archive.LoadCount(); count > 0; --count) {
    Y_StueckStatus stueck;
    stueck.LoadFromArchive(archive);
    // Tested after the load, so that a half-read piece never joins the list. The complete ones
    // before it are still returned.
    if (archive.IsStopped()) break;
    stuecke.push_back(std::move(stueck));
  }
  return stuecke;
}

// Up to version 4, each piece stood behind a name that told its state.
Stuecke LoadNamedStuecke(Y_Archive& archive) {
  Stuecke stuecke;
  for (int count = archive.LoadCount(); count > 0; --count) {
    bool complete = false;
    // If complete stays false, the name has only chosen the state, and the fields of the piece
    // still wait in the archive.
    std::optional<Y_StueckStatus> stueck = Y_StueckStatus::CreateFromArchive(complete, archive);
    if (stueck && !complete) stueck->LoadFromArchive(archive);
    if (!stueck || archive.IsStopped()) break;
    stuecke.push_back(std::move(*stueck));
  }
  return stuecke;
}

X_Id IdOrNull(const Y_ID& kid) { return kid.IsValid() ? X_Id(kid) : X_Id(); }
}  // namespace

void Y_PositionsStatus::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo*) const {
  // The same 7 stands in LoadFromArchive. A change to the fields below needs a new number in both
  // places, and a branch there for records with the old one.
  archive.StoreUByte(7);
  m_herkunft.PosId.StoreToArchive(archive);
  m_herkunft.BelegId.StoreToArchive(archive);
  m_herkunft.BelegArt.StoreToArchive(archive);
  StoreStuecke(archive, m_stuecke);
  m_counts.StoreToArchive(archive);
}

void Y_PositionsStatus::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo*) {
  const int version = archive.LoadVersion(ClassName(), 7);
  if (version == 0) return;
  // Old records begin with values that are of no use any more.
  if (version == 4) archive.LoadBool();
  // Version 1 has one such number, versions 2 to 5 have two, and in version 4 the flag comes
  // before them. Each must be consumed, or the origin would be read from the wrong place.
  if (version < 6) archive.LoadInt32();
  if (version > 1 && version < 6) archive.LoadInt32();
  m_herkunft.PosId.LoadFromArchive(archive);
  m_herkunft.BelegId.LoadFromArchive(archive);
  m_herkunft.BelegArt.LoadFromArchive(archive);
  m_stuecke = version < 5 ? LoadNamedStuecke(archive) : LoadStuecke(archive);
  if (version == 3 || version == 4) Y_BauNummernListe().LoadFromArchive(archive);  // nothing tells for which piece
  // Only version 7 has counts behind the pieces. They are read into a temporary, so that the
  // archive stands behind this record afterwards.
  if (version == 7) Y_StatusCounts().LoadFromArchive(archive);  // may count discarded pieces as deliverable
  UpdateStatusCounts();
}

bool Y_PositionsStatus::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo*) const {
  Y_ExchangeItemClass* values = YItemClass(item);
  if (!values) return false;
  // The first count is what remains after the pieces passed on and the discarded ones: of 10
  // pieces with 3 passed on and 2 discarded, 5 are left.
  const std::pair<Y_LStringW, int> counts[] = {{L"erfasst", GetErfassteStkZahl()},
                                               {L"geliefert", GetGelieferteStkZahl()},
                                               {L"gutgeschrieben", GetGutgeschriebeneStkZahl()},
                                               {L"invertrag", GetAnVertragUebergebeneStkZahl()},
                                               {L"inbetriebsauftrag", GetAnBAUebergebeneStkZahl()},
                                               {L"inkapareserviert", GetReservierteStkZahl()},
                                               {L"inbeschaffung", GetInBeschaffungBefindlicheStkZahl()},
                                               {L"beschafft", GetBeschaffteStkZahl()},
                                               {L"innachfueb", GetUebergebeneStkZahl()},
                                               {L"verworfen", GetVerworfeneStkZahl()}};
  for (const auto& [key, count] : counts) values->AddItem(key, count);
  values->AddItem(L"vorgposid", IdOrNull(m_herkunft.PosId));
  values->AddItem(L"vorgbelegid", IdOrNull(m_herkunft.BelegId));
  // The kind of document depends on the position id: an origin that has only a document id goes
  // out without its kind.
  values->AddItem(L"vorgbelegart", m_herkunft.PosId.IsValid() ? X_String(m_herkunft.BelegArt.Get()) : X_String());
  auto stuecke = std::make_unique<Y_Archive>();
  StoreStuecke(*stuecke, m_stuecke);
  values->AddItem(L"stueckstatusliste", X_Blob(std::move(stuecke)));
  values->AddItem(L"stueckkperstate", X_Blob(YStored(m_counts)));  // the key is spelled so
  return true;
}

// Counts that come along, as "stueckperstate" or "stueckkperstate", are not trusted: the pieces are counted.
bool Y_PositionsStatus::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo*) {
  const Y_ExchangeItemClass* values = YItemClass(item);
  if (!values) return false;
  Y_Fields f = Y_Fields::FromItem(item);
  f(L"vorgposid", m_herkunft.PosId);
  f(L"vorgbelegid", m_herkunft.BelegId);
  f(L"vorgbelegart", m_herkunft.BelegArt);
  if (f.HasFailed()) return false;

  const Y_ExchangeValue* liste = values->GetItemValue(L"stueckstatusliste");
  const X_Blob blob = liste ? liste->GetBlobValue() : X_Blob();
  // A missing list is an error, an empty one is not: a position without pieces still writes a
  // blob, with the size 0.
  if (blob.IsNull()) return YReportError(L"YAPPFW_ERR_MISSING_XITEM", {L"stueckstatusliste"});
  Y_Archive archive(*blob.ToKArchiveSC());
  // Read into a local list, since LoadStuecke also returns what it got before a stop. Only after
  // the test for damage may it replace the pieces.
  Stuecke stuecke = LoadStuecke(archive);
  if (archive.IsDamaged()) return YReportError(L"ERF_ERR_POS_STK_LISTE_DAMAGED");
  m_stuecke = std::move(stuecke);
  UpdateStatusCounts();
  return true;
}
