/*
 * Resets the discount settings and lists their stored fields once. The archive form puts a version
 * before that list and the exchange form uses the list alone, so both share the same keys.
 */
#include "lumo/checkers/YRabattEinstellungen.h"

#include "platform/core/YRecord.h"

void Y_RabattEinstellungen::SetEmpty() {
  *this = {};
  SetKdRabBerechnungsArt(Y_AtKdRabBerechnungsArt::OhneBerechnung());
}

void Y_RabattEinstellungen::ArchiveFields(Y_Fields& f) {
  f.Version(StaticClassName(), 1);
  Fields(f);
}

void Y_RabattEinstellungen::Fields(Y_Fields& f) {
  f(L"rabeinst_rabschema", m_schema, f.Required);
  f(L"rabeinst_art", m_KdRabBerechnungsArt, f.Required);
  f(L"rabeinst_wgrab", m_wgRabSupport, f.Required);
}
Y_ARCHIVE_OF_FIELDS(Y_RabattEinstellungen, ArchiveFields)
Y_EXCHANGE_OF_FIELDS(Y_RabattEinstellungen, Fields)
