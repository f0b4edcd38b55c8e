#pragma once
#include "platform/core/YFileName.h"
#include "platform/core/YLStringW.h"
#include "platform/core/YObjArray.h"
#include "platform/fwd.h"

struct Y_FileFilter {
  Y_LStringW text;
  Y_String_Array extensions;  // L".x83"
};

// A formula that the user edits: what he has typed so far, and what his text may hold.
class Y_Pac_Model_FormelEdit {
 public:
  Y_Pac_Model_FormelEdit(const Y_LStringW& modulName, const Y_LStringW& konfigName, const IFormel& formel,
                         const Y_LStringW& newFormel)
      : m_NewFormel(newFormel), m_modulName(modulName), m_konfigName(konfigName), m_formel(&formel) {}
  const Y_LStringW& GetModulName() const { return m_modulName; }
  const Y_LStringW& GetKonfigName() const { return m_konfigName; }  // under which the host keeps the editor's settings
  const IFormel& GetFormel() const { return *m_formel; }            // checks and translates what the user types
  Y_FIELD(Y_LStringW, NewFormel)
  Y_LStringW GetNewFormelInOneLine() const;  // line breaks become blanks

 private:
  Y_LStringW m_modulName, m_konfigName;
  const IFormel* m_formel;
};

// Every question to the user goes through it. The defaults answer for a host without screen.
class IScreenHost {
 public:
  virtual ~IScreenHost() = default;
  virtual int ShowMessage(Y_Message& message, const Y_Report* report);  // 0: not answered
  virtual Y_FileName GetOpenFileName(const Y_FileName& start, const Y_FileFilter& filter,
                                     const Y_LStringW& title);                           // empty: cancelled
  virtual bool EditFormel(Y_Pac_Model_FormelEdit& model, const Y_LStringW& dialogText);  // false: cancelled
  virtual bool ChooseAusfuehrungen(const Y_PreisTabelle& tabelle, Y_LStringW& formel);   // true, formula unchanged
  virtual void SetWaitText(const Y_LStringW& text);                                      // empty: no longer waiting
  virtual bool OpenDocument(const Y_FileName& file, Y_Error& error);                     // true
};
IScreenHost& YGetScreenHost();
void YSetScreenHost(IScreenHost* host);  // not owned; null: the defaults again
