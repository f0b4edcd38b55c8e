# A room is one folder of src/: an object library of its own, with a test program of its own (README, "Working on it").

# The rooms of the platform, from the ground up: each may use those before it, and only those.
set(LUMO_PLATFORM_ROOMS core store screen rich appfw link trade calc)

# The rooms that stand on the model: what goes out to people and other systems, and what comes in from them. No other
# room of lumo/ includes them. cmake/check-layers.cmake holds this, and the order of the platform.
set(LUMO_OUTPUT_ROOMS
  printdata reports pricereports comparison
  erp crm evaluation provisioning einvoice
  gaeb transfer import measurement)

# The exceptions, each as room>header: classes that have their place with their family, and are needed below it.
set(LUMO_MODEL_MAY_INCLUDE
  # Entries from another system are kinds of entries like any other, and become ordinary ones.
  "entries>import/YImportedEntry.h"
  "entries>import/YImportedFolgeZubehoerEntry.h"
  "entries>import/YImportedPosExtensionEntry.h"
  "entries>import/YImportedPositionEntry.h"
  "entries>import/YImportedSubPositionEntry.h"
  "postab>import/YImportedEntry.h"
  "postab>import/YImportedFolgeZubehoerEntry.h"
  "postab>import/YImportedPosExtensionEntry.h"
  "postab>import/YImportedPositionEntry.h"
  "postab>import/YImportedSubPositionEntry.h"
  "entries>transfer/YTransferDatenBasis.h"
  "measures>transfer/YTransferDatenBasis.h"
  "subentries>import/YImportedPosExtensionEntry.h"
  "subentries>transfer/YTransferDatenBasis.h"
  "totalstable>transfer/YTransferDatenBasis.h"
  # A bill of quantities reads and writes itself.
  "boq>crm/YCsvDatenErstellerBasis.h"
  "boq>gaeb/YGaebX83BelegReader.h"
  "boq>gaeb/YGaebX83ImportSettings.h"
  "boq>import/YCsvDatenEinleserBasis.h"
  "boq>import/YPosTabLvDatenEinleser.h"
  "boq>transfer/YHeaderDatenErstellerBasis.h"
  "boq>transfer/YReferenzAktualisiererBasis.h"
  "boq>transfer/YTransferDatenBasis.h"
  "boq>transfer/YTransferDatenEinleserBasis.h"
  # What a line costs is renewed with the document.
  "documents>evaluation/YBelegAuswertungsWechsler.h"
  "takeover>evaluation/YPosTabAuswertungsAktualisierer.h"
  "totals>evaluation/YAuswertungsVisitorBasis.h"
  "totals>evaluation/YPosTabAuswertungsAktualisierer.h"
  # A process and its documents tell a reader of foreign data what they accept, and offer reports of their own.
  "documents>transfer/YImportValidationContext.h"
  "process>transfer/YImportValidationContext.h"
  "process>crm/YBelegUrBelegDatenErsteller.h"
  "process>reports/YVorgangOverviewReporter.h"
  "process>reports/YVorgangSizeReporter.h"
  "process>transfer/YTransferBelegNrAgent.h"
  "production>reports/YBelegReporterBasis.h"
  "production>reports/YPosTabGewichtReporter.h"
  "status>reports/YLumoReportVisitor.h")

# lumo_room(platform/core [libraries ...]): every .cpp of src/platform/core as object library platform_core, and the
# same objects as an archive, from which tests of the platform link just what they need.
function(lumo_room room)
  string(REPLACE "/" "_" target ${room})
  file(GLOB sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/src/${room}/*.cpp)
  if(NOT sources)
    return()
  endif()
  add_library(${target} OBJECT ${sources})
  target_include_directories(${target} PRIVATE ${PROJECT_SOURCE_DIR}/src)
  target_link_libraries(${target} PRIVATE ${ARGN})
  target_precompile_headers(${target} REUSE_FROM pch)
  set_property(GLOBAL APPEND PROPERTY LUMO_ROOMS ${target})
  if(room MATCHES "^platform/")
    add_library(${target}_archive STATIC $<TARGET_OBJECTS:${target}>)
    set_target_properties(${target}_archive PROPERTIES LINKER_LANGUAGE CXX)
    target_link_libraries(${target}_archive PUBLIC ${ARGN})
  endif()
endfunction()

# lumo_link_platform(program store): links a program with a room of the platform and those below it, here store and core.
function(lumo_link_platform program room)
  list(FIND LUMO_PLATFORM_ROOMS ${room} floor)
  foreach(below RANGE ${floor} 0 -1)
    list(GET LUMO_PLATFORM_ROOMS ${below} name)
    if(TARGET platform_${name}_archive)
      target_link_libraries(${program} PRIVATE platform_${name}_archive)
    endif()
  endforeach()
endfunction()

# lumo_tests(platform/core): a test program from the .cpp files of tests/platform/core, when there are any. A room of
# the platform is linked with the rooms below it, every other one with the whole library.
# lumo_tests(stories 4): the same, shared by four processes.
function(lumo_tests room)
  string(REPLACE "/" "_" target test_${room})
  file(GLOB sources CONFIGURE_DEPENDS ${PROJECT_SOURCE_DIR}/tests/${room}/*.cpp)
  if(NOT sources)
    return()
  endif()
  add_executable(${target} ${sources})
  target_include_directories(${target} PRIVATE ${PROJECT_SOURCE_DIR}/src ${PROJECT_SOURCE_DIR}/tests)
  target_precompile_headers(${target} REUSE_FROM test_pch)
  if(room MATCHES "^platform/(.*)")
    # The standard library first: lld takes what std::string needs from the fixture that happens to have it, with all that
    # this needs in turn.
    target_link_libraries(${target} PRIVATE stdc++ test_support_platform)
    lumo_link_platform(${target} ${CMAKE_MATCH_1})
  else()
    target_link_libraries(${target} PRIVATE test_support lumo)
  endif()
  target_link_libraries(${target} PRIVATE GTest::gtest GTest::gtest_main)
  if(NOT ARGN)
    add_test(NAME ${room} COMMAND ${target} WORKING_DIRECTORY ${PROJECT_SOURCE_DIR})
    return()
  endif()
  foreach(share RANGE 1 ${ARGN})
    math(EXPR index "${share} - 1")
    add_test(NAME ${room}/${share} COMMAND ${target} WORKING_DIRECTORY ${PROJECT_SOURCE_DIR})
    set_property(TEST ${room}/${share} PROPERTY ENVIRONMENT GTEST_TOTAL_SHARDS=${ARGN} GTEST_SHARD_INDEX=${index})
  endforeach()
endfunction()
