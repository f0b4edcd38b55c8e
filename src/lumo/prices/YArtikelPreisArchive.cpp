/*
 * Saves and restores an article price: first its plain fields with two price chains, then the
 * price basis and the evaluation basis. One field list serves both directions, so the order of its
 * calls is the layout of the record, and the version it returns tells the loader which bases
 * follow. The currency of the chains is not among the fields; bases are created with the one that
 * the object already holds.
 */
#include "lumo/pricebases/YAuswerteBasis.h"
#include "lumo/pricebases/YPreisBasis.h"
#include "lumo/prices/YArtikelPreis.h"
#include "platform/appfw/YFormel.h"
#include "platform/core/YRecord.h"

namespace {
void Fields(Y_Fields& f, Y_PreisKette& kette, int version) {
  f({}, kette.VkBasisPreis);
  if (version < 2) {  // the first programs had a formula here, and its result
    // Read into locals and dropped, so that the fields behind them still line up.
    Y_Formel formel;
    Y_Currency ergebnis;
    f({}, formel);
    f({}, ergebnis);
  }
  f({}, kette.RabattBetragIntern);
  f({}, kette.RabattProzentIntern);
  f({}, kette.GrundPreis);
  f({}, kette.RabattBetragExtern);
  f({}, kette.RabattProzentExtern);
  f({}, kette.ArtikelPreis);
  f({}, kette.KorrArtikelPreis);
  f({}, kette.KorrGrundPreis, 5);
}

template <class Basis>
void StoreBasis(Y_Archive& archive, Y_ArchiveInfo* info, const Basis* basis) {
  (basis ? basis->ClassName() : Y_LStringW()).StoreToArchive(archive, info);
  if (basis) basis->StoreToArchive(archive, info);
}

// An empty class name stands for no basis and replaces an existing one by null. A name that create
// does not know gives null as well, but marks the archive as damaged.
template <class Basis>
void LoadBasis(Y_Archive& archive, Y_ArchiveInfo* info, std::unique_ptr<Basis>& basis, const Y_Waehrung* waehrung,
               std::unique_ptr<Basis> (*create)(const Y_LStringW& className, const Y_Waehrung* waehrung)) {
  Y_LStringW className;
  className.LoadFromArchive(archive, info);
  basis = className.IsEmpty() ? nullptr : create(className, waehrung);
  if (basis) basis->LoadFromArchive(archive, info);
  else if (!className.IsEmpty()) archive.SetDamaged();  // nobody knows where its record ends
}
}  // namespace

int Y_ArtikelPreis::Fields(Y_Fields& f, Y_PreisKette& gp, Y_PreisKette& mandant) {
  const int version = f.Version(StaticClassName(), 6);
  f({}, m_stocksvcRabGruppe, 4);
  f({}, m_rabattGruppenId);
  f({}, m_rabattGruppe);
  f({}, m_rabattBasis);
  ::Fields(f, gp, version);
  ::Fields(f, mandant, version);
  // A local copy goes through the fields; only loading puts it back, so storing leaves the object
  // as it is.
  Getipptes getippt = GetGetipptes();
  f({}, getippt.EkPreis, 5);
  f({}, getippt.ListenPreis, 5);
  f({}, getippt.NurMontage, 5);
  f({}, getippt.VkPreis, 5);
  f({}, getippt.Formeln, 6);
  if (f.IsLoading()) SetGetipptes(getippt);
  return version;
}

void Y_ArtikelPreis::StoreToArchive(Y_Archive& archive, Y_ArchiveInfo* info) const {
  Y_Fields f = Y_Fields::ToArchive(archive);
  // The chains written are those of GetGespeicherte, not the members, which loading fills directly
  // before HideGeladene runs.
  Y_PreisKette gp = GetGespeicherte(Y_LumoAnsicht::Gp()), mandant = GetGespeicherte(Y_LumoAnsicht::Mandant());
  const_cast<Y_ArtikelPreis*>(this)->Fields(f, gp, mandant);  // only names the fields
  StoreBasis(archive, info, m_preisBasis.get());
  StoreBasis(archive, info, m_auswerteBasis.get());
}

void Y_ArtikelPreis::LoadFromArchive(Y_Archive& archive, Y_ArchiveInfo* info) {
  Y_Fields f = Y_Fields::FromArchive(archive);
  const int version = Fields(f, m_gp, m_mandant);
  if (version == 0) return;
  LoadBasis(archive, info, m_preisBasis, m_mandant.Waehrung, Y_PreisBasis::CreatePreisBasisByClassName);
  HideGeladene();  // as the price basis says
  // A record of version 2 ends after the price basis, and m_auswerteBasis then stays as it was.
  if (version > 2)
    LoadBasis(archive, info, m_auswerteBasis, m_mandant.Waehrung, Y_AuswerteBasis::CreateAuswerteBasisByClassName);
}

int Y_ArtikelPreis::ArchiveSize(Y_ArchiveInfo* info) const { return YArchiveSize(*this, info); }
