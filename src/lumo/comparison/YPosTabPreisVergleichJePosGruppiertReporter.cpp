/*
 * Shows material as two plain amounts and their sum, followed by the production costs and the
 * steps from there on, with prices taken at calculation level.
 */
#include "lumo/comparison/YPosTabPreisVergleichJePosGruppiertReporter.h"

#include "lumo/prices/YPosTabEntryPreis.h"

Y_PosTabPreisVergleichJePosGruppiertReporter::Y_PosTabPreisVergleichJePosGruppiertReporter(
    const Y_PreisVergleichReportSettings& settings, IWorkerThread* thread)
    : Y_PosTabPreisVergleichJePosReporterBasis(settings, thread, Y_PosTabEntryPreis::KalkLevel()) {}

bool Y_PosTabPreisVergleichJePosGruppiertReporter::InitZeilen(const IBeleg* beleg) {
  using enum Y_PreisKomponente;
  static constexpr Y_KalkStufe s_material[] = {{L"STOCKSVC_MATERIALKOSTEN_GESAMT", MaterialKosten, Y_KalkStufe::Summe}};
  // Comes before the lines, because AddZeilen builds their labels from m_kalkSchema. The order of
  // the calls below is the order of the rows.
  const bool gefunden = InitVglKalkSchema(beleg);
  AddSchlichteZeile(MaterialPreis);
  AddSchlichteZeile(MaterialGMKosten);
  AddZeilen(s_material);
  AddZeilen(Y_KalkStufe::GetFertigungsKosten());
  AddZeilen(Y_KalkStufe::GetAb(FertigungsKosten));
  return gefunden;
}
