#pragma once
#include <unordered_set>

#include "lumo/gaeb/YGaebX83Reader.h"
#include "lumo/transfer/YImportValidationContext.h"

// Reads the BoQ of a tender into its target: "key", "beleg_nr", "beleg_bez", "beleg_date", "gliederungsformat",
// "einheitspreisanteile", and the flat "posliste", in which ids and numbers keep the hierarchy.
class Y_GaebX83PosTabReader : public Y_GaebX83Reader {
  Y_CLASS(Y_GaebX83PosTabReader)
  using Y_GaebX83Reader::Y_GaebX83Reader;
  virtual bool DoWork(Node boq, const Y_PositionsImportValidationContext& context,
                      const Y_GaebX83ImportSettings& settings);

  // An opening or closing text in the company's language, and an empty one in the partner's
  static bool SetBelegText(Text key, const IRTFStream& text, const Y_PositionsImportValidationContext& context,
                           Item& target, Y_Error& error);

 private:
  using Area = const Y_GaebLvBereichInfo&;
  using List = Y_ExchangeItemSequence;

  bool ReadBoQ(Node boq, Item& target);
  bool ReadBoQInfo(Node info, Item& target);
  bool ReadBoQBkdnList(Node first, Y_LvTabNummerFormat& format, Item& item);
  bool ReadBoQBkdn(Node level, Y_LvTabNummerFormat& format);
  bool ReadSplitCount(Node count);
  bool ReadSplitLabel(Node label);

  bool EnterCategory(Node category, Area parent, Y_GaebLvBereichInfo& area);
  Y_GaebLvBereichInfo GetItemlistArea(Area parent) const;
  void EnsureOwnId(Y_XMLDOMNode node);
  bool AnnounceEntries(Node element, Area area);  // so that an entry can name one that follows it

  bool ReadBoQBody(Node body, Area area, List& list);
  bool ReadBoQCtgy(Node category, Area parent, List& list);
  bool ReadItemlist(Node itemlist, Area parent, List& list);
  bool MoveTextTo(IRTFStream& head, List& list);  // that of the last entry, which goes
  bool AddToVortext(IRTFStream& head, Item& target);

  template <class EntryReader, class... Arguments>
  bool ReadEntry(Item& entry, Arguments&... arguments);
  bool ReadCategoryEntry(Node label, Area area, List& list);
  bool ReadItemEntry(Node node, Area area, List& list);
  bool ReadMarkupItemEntry(Node node, Area area, List& list);
  bool ReadPerfDescrEntry(Node node, Area area, List& list);
  bool ReadRemarkEntry(Node node, Area area, List& list);
  bool ReportEntryProgress(const Item& entry, Text label, bool read);

  std::unordered_set<Y_LStringW> m_ids;  // those of positions come first: others refer to them
  Y_GaebLvInfo m_lvInfo;
  Y_PositionsImportValidationContext m_context;
};
