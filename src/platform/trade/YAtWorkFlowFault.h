/*
 * Defines the faults as one table and turns it into a type. Each row gives a value name, the name
 * of its test, a text key and a number. Y_ENUM receives the table as a macro, so the rows stand in
 * one place and are not repeated for names, tests or keys.
 */
#pragma once
#include "platform/appfw/IEnum.h"

/* V is itself a macro that is applied to each row, so a new row needs all four parts in this
   order. Each line but the last ends in a backslash: the list stops at the first line without one.
   The numbers run from 1 to 18 without a gap or a duplicate. */
#define Y_AT_WORKFLOWFAULT(V) \
  V(WorkFlowFaultContainsVerworfeneStk, IsWorkFlowFaultContainsVerworfeneStk, L"WORKFLOWFAULT_CONTAINSVERWORFENESTK", 1) \
  V(WorkFlowFaultStkKleinerNachfStk, IsWorkFlowFaultStkKleinerNachfStk, L"WORKFLOWFAULT_STKKLEINERNACHFSTK", 2) \
  V(WorkFlowFaultStkKleinerVorgStk, IsWorkFlowFaultStkKleinerVorgStk, L"WORKFLOWFAULT_STKKLEINERVORGSTK", 3) \
  V(WorkFlowFaultStkKleinerLieferStk, IsWorkFlowFaultStkKleinerLieferStk, L"WORKFLOWFAULT_STKKLEINERLIEFERSTK", 4) \
  V(WorkFlowFaultStkKleinerBetriebsStk, IsWorkFlowFaultStkKleinerBetriebsStk, L"WORKFLOWFAULT_STKKLEINERBETRIEBSSTK", 5) \
  V(WorkFlowFaultStkKleinerBetriebsAuftragStk, IsWorkFlowFaultStkKleinerBetriebsAuftragStk, L"WORKFLOWFAULT_STKKLEINERBETRIEBSAUFTRAGSTK", 6) \
  V(WorkFlowFaultStkKleinerVertragStk, IsWorkFlowFaultStkKleinerVertragStk, L"WORKFLOWFAULT_STKKLEINERVERTRAGSTK", 7) \
  V(WorkFlowFaultStkKleinerAbgerechneteStk, IsWorkFlowFaultStkKleinerAbgerechneteStk, L"WORKFLOWFAULT_STKKLEINERABGERECHNETESTK", 8) \
  V(WorkFlowFaultStkKleinerGutgeschriebeneStk, IsWorkFlowFaultStkKleinerGutgeschriebeneStk, L"WORKFLOWFAULT_STKKLEINERGUTGESCHRIEBENESTK", 9) \
  V(WorkFlowFaultStkKleinerRefBelegStk, IsWorkFlowFaultStkKleinerRefBelegStk, L"WORKFLOWFAULT_STKKLEINERREFBELEGSTK", 10) \
  V(WorkFlowFaultUebStkGroesserStk, IsWorkFlowFaultUebStkGroesserStk, L"WORKFLOWFAULT_UEBSTKGROESSERSTK", 11) \
  V(WorkFlowFaultUebStkGroesserAbgerechneteStk, IsWorkFlowFaultUebStkGroesserAbgerechneteStk, L"WORKFLOWFAULT_UEBSTKGROESSERABGERECHNETESTK", 12) \
  V(WorkFlowFaultUebStkGroesserBetriebsAuftragStk, IsWorkFlowFaultUebStkGroesserBetriebsAuftragStk, L"WORKFLOWFAULT_UEBSTKGROESSERBETRIEBSAUFTRAGSTK", 13) \
  V(WorkFlowFaultUebStkGroesserBetriebsStk, IsWorkFlowFaultUebStkGroesserBetriebsStk, L"WORKFLOWFAULT_UEBSTKGROESSERBETRIEBSSTK", 14) \
  V(WorkFlowFaultUebStkGroesserLieferStk, IsWorkFlowFaultUebStkGroesserLieferStk, L"WORKFLOWFAULT_UEBSTKGROESSERLIEFERSTK", 15) \
  V(WorkFlowFaultUebStkGroesserVertragStk, IsWorkFlowFaultUebStkGroesserVertragStk, L"WORKFLOWFAULT_UEBSTKGROESSERVERTRAGSTK", 16) \
  V(WorkFlowFaultReUebStkGroesserUebStk, IsWorkFlowFaultReUebStkGroesserUebStk, L"WORKFLOWFAULT_REUEBSTKGROESSERUEBSTK", 17) \
  V(WorkFlowFaultPosState, IsWorkFlowFaultPosState, L"WORKFLOWFAULT_POSSTATE", 18)
/* Passes the table by name, without arguments, so that it can be expanded with a different V for
   each purpose. */
Y_ENUM(Y_AtWorkFlowFault, Y_AT_WORKFLOWFAULT)
