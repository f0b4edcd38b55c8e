/*
 * Keeps the discount scheme, the kind of customer discount calculation and a flag for goods group
 * discounts. The yes/no questions are answered from these three values, and no setter adjusts
 * another value to match.
 */
#pragma once
#include "lumo/fwd.h"
#include "platform/store/IExportable.h"
#include "platform/trade/YAtKdRabBerechnungsArt.h"
#include "platform/trade/YRabattschema.h"

// The customer discounts of a document: by which scheme, computed how.
class Y_RabattEinstellungen : public IExportable {
  Y_CLASS(Y_RabattEinstellungen)
  void SetEmpty();
  const Y_Rabattschema& GetRabattSchema() const { return m_schema; }
  Y_Rabattschema& GetRabattSchema() { return m_schema; }
  void SetRabattSchema(const Y_Rabattschema& schema) { m_schema = schema; }
  // Tests only that the scheme is not empty; whether its record still exists is not looked up.
  bool HasValidRabattschema() const { return !m_schema.IsEmpty(); }

  Y_FIELD(Y_AtKdRabBerechnungsArt, KdRabBerechnungsArt)
  bool IsOhneRabattierung() const { return GetKdRabBerechnungsArt().IsOhneBerechnung(); }
  bool IsQuendKundenRabatt() const { return GetKdRabBerechnungsArt().IsQuendKundenRabatt(); }
  bool IsWarenGruppenRabatt() const { return GetKdRabBerechnungsArt().IsWarenGruppenRabatt(); }
  bool CanEnableKundenRabattVerrechnung() const { return IsQuendKundenRabatt(); }
  // Reads the flag, not the calculation kind, so this can be true while IsWarenGruppenRabatt is
  // false.
  bool CanEnableWarenGruppenRabattierung() const { return m_wgRabSupport; }
  void SetWgRabSupport(bool support) { m_wgRabSupport = support; }
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS

 private:
  void ArchiveFields(Y_Fields& f);
  void Fields(Y_Fields& f);  // an item has no version

  bool m_wgRabSupport = false;
  Y_Rabattschema m_schema;
};
