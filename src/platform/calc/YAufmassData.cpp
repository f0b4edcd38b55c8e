/*
 * Gives each measurement record a single walk over its fields that serves storing and loading
 * alike, and handles the additional files of a piece. A position holds its pieces and each piece
 * its list of files, so the walk over a position leads down to both. Position and piece pass their
 * action through the same helper.
 */
#include "platform/calc/YAufmassData.h"

#include "platform/core/YError.h"
#include "platform/core/YErrorHandler.h"

namespace {
// As the key of the enumeration, or as the word that measuring tools use: "changed".
void AktionField(Y_Fields& f, Y_AtAufmassObjAction& aktion) {
  Y_LStringW text = aktion.Get();
  f(L"action", text);
  // On loading, a text that is no key itself, such as "changed", gets a second try as
  // "AUFM_OBJ_ACTION_CHANGED"; only when that is unknown too does the load fail.
  if (!f.IsLoading() || aktion.Set(text)) return;
  Y_Error error;
  if (!aktion.Set(L"AUFM_OBJ_ACTION_" + text.ToUpper(), &error)) f.Fail();
  YReportError(error);
}
}  // namespace

// A negative index gives null too.
const Y_AddDataRef* Y_AddDataRefs::GetEntry(int index) const {
  return index >= 0 && index < Anzahl() ? &(*this)[index] : nullptr;
}
void Y_AddDataRefs::Merge(const Y_AddDataRefs& andere) {
  for (int i = 0, anzahl = andere.Anzahl(); i < anzahl; ++i) AddIfNew(andere[i]);
}
void Y_AddDataRefs::GetAddDataFileNames(const Y_FileName& directory, Y_FileNameList& files) const {
  const Y_FileName ordner(directory.GetFileName(), true);
  for (const Y_AddDataRef& ref : *this) {
    const Y_LStringW name = ref.GetFile().GetFileName();
    // A name that MakeCorrectFileName would alter is skipped without a message, so the list can
    // get fewer entries than there are references.
    if (name == Y_FileName::MakeCorrectFileName(name)) files.AddTail(Y_FileName(ordner.GetDir() + name));
  }
}

void Y_AddDataRef::Fields(Y_Fields& f) {
  f.Version(L"Y_AddDataRef", 1);
  f(L"file", m_File);
}
void Y_AufmassStkData::Fields(Y_Fields& f) {
  f.Version(L"Y_AufmassStkData", 1);
  f(L"piece_id", StueckId);
  f(L"piece_number", BauNummer);
  f(L"piece_id_extsys", FremdSystemKey);
  f(L"piece_note", Notiz);
  f(L"width", Breite);
  f(L"height", Hoehe);
  f(L"reflist", Refs);
  AktionField(f, Aktion);
}
void Y_AufmassPosData::Fields(Y_Fields& f) {
  f.Version(L"Y_AufmassPosData", 1);
  f(L"item_id", ItemId);
  f(L"item_piece", m_Stk);
  f(L"item_key", Key);
  f(L"item_number", Nummer);
  f(L"item_lv_number", LvNummer);
  f(L"item_pieces", Stuecke);
  AktionField(f, Aktion);
}
void Y_BatchImportPosData::Fields(Y_Fields& f) {
  f.Version(L"Y_BatchImportPosData", 1);
  f(L"art", Art);
  f(L"stueck", Stueck);
  f(L"startmenge", StartMenge);
  f(L"anzahl", Anzahl);
  f(L"breite", Breite);
  f(L"hoehe", Hoehe);
  f(L"tiefe", Tiefe);
  f(L"preistabellenformel", PreisTabellenFormel);
}
