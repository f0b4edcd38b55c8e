#include "lumo/transfer/YHeaderDatenErstellerBasis.h"

Y_HeaderDatenErstellerBasis::Y_HeaderDatenErstellerBasis(IWorkerThread* thread)
    : m_thread(thread), m_eigener(std::make_unique<Y_ExchangeItemClass>(L"lumo_header")), m_header(*m_eigener) {}

bool Y_HeaderDatenErstellerBasis::InsertXSeqKeys() {
  m_header.AddVersionEntry(s_version);
#define Y_LISTE(Name, Liste, Element) m_header.AddNew<Y_ExchangeStringKeySequence>(Liste);
  Y_HEADER_LISTEN(Y_LISTE)
#undef Y_LISTE
  return true;
}

bool Y_HeaderDatenErstellerBasis::AddKeyToList(const Y_LStringW& key, const Y_ID& kid, const Y_LStringW& element,
                                               const Y_LStringW& name) {
  Y_ExchangeItem* const item = m_header.GetItem(name);
  Y_ExchangeStringKeySequence* const liste = item ? item->GetExchangeStringKeySequence() : nullptr;
  if (!liste || liste->GetItemByKey(key)) return liste;
  auto eintrag = std::make_unique<Y_ExchangeItemClass>(element);
  eintrag->AddItem(L"lumo_refkey", key);
  eintrag->AddItem(L"lumo_refid", kid);
  return liste->AddItem(key, std::move(eintrag));
}
