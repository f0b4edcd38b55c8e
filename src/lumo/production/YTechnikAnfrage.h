#pragma once
#include "lumo/entries/YTechnikTeil.h"

// Writes what the host's modules are told about a technical entry. Each service wants some of it, in its own order:
//   Y_TechnikAnfrage(item, anbau).Id().Nr().Technikdaten();
class Y_TechnikAnfrage {
 public:
  template <class Entry>
  Y_TechnikAnfrage(Y_ExchangeItemClass& ziel, const Entry& entry) : m_ziel(ziel), m_entry(entry), m_technik(entry) {}
  using Self = const Y_TechnikAnfrage&;

  // Of every technical entry
  Self Nr() const;
  Self Modul() const;  // the three texts of its key
  Self Technikdaten() const;
  Self PreisBasis() const { return PreisBasis(m_entry.GetPreisBasis()); }
  Self PreisBasis(const Y_AtArtikelPreisBasis& basis) const;
  Self PreisTabelle() const;
  Self PreisTabellenFormel() const;
  Self Datengeber() const;
  Self AuswertArt() const { return AuswertArt(m_technik.GetAuswertBasis()); }
  Self AuswertArt(const Y_TechnikAuswertArt& art) const;
  Self Sprache() const;
  Self GpSprache() const;
  Self ServiceObj() const;
  Self ServiceDaten() const;  // by which the module finds its own record of the entry; nothing where it has none

  // Of constructions and attachments
  Self Id() const;
  Self Grunddaten() const;

  Self Skript(const Y_LStringW& key, const Y_ArchiveRef& skript) const;
  static void AddModul(Y_ExchangeItemClass& ziel, const Y_TechnikModulKey& key);

 private:
  template <class Wert>
  Self Add(const Y_LStringW& key, const Wert& wert) const;
  Self AddRecord(const Y_LStringW& key, const Y_Record& record) const;

  Y_ExchangeItemClass& m_ziel;
  const IPosTabEntry& m_entry;
  const Y_TechnikTeil& m_technik;
};
