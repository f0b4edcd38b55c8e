#pragma once
#include "lumo/documents/YBeleg.h"

// What quote and order share: either can be the answer to a document that a partner has sent.
class Y_VerkaufsBeleg : public Y_Beleg {
 public:
  Y_LStringW GetTransferBelegNote() const override { return m_transferNote; }
  bool AddTransferBelegNote(const IBeleg* beleg) override;

 protected:
  using Y_Beleg::Y_Beleg;
  void CopyBaseDataFrom(const Y_Beleg& other) override;

  Y_LStringW m_transferNote;  // the number of that document
};
