# Tells ctest of each suite as one test. Its output names the cases that failed; one alone:
# Registers each test suite as one test of ctest. Its output names the cases that have failed. To run a single case:
# `build/engine_tests --gtest_filter=Routine.WaitsForSeconds`.
cmake_policy(VERSION 3.25)
set(longest 1800) # seconds: only what hangs takes so long, however busy the machine is
# These begin first, since all else would have ended long before them.
set(slow AllianceEventSets LinkedPlayers AllianceWars Account AllianceEvents StoryMap ServersApart EventRoad PlayersGame
    VersusRoad AllianceEventScreens)

foreach(program ${programs})
  set(path ${build}/${program})
  if(NOT EXISTS ${path})
    add_test(${program}_NOT_BUILT ${program}_NOT_BUILT)
    continue()
  endif()
  if(${path} IS_NEWER_THAN ${path}.txt)
    execute_process(COMMAND ${path} --gtest_list_tests OUTPUT_FILE ${path}.txt COMMAND_ERROR_IS_FATAL ANY)
  endif()
  file(STRINGS ${path}.txt lines)
  string(REPLACE "_tests" "" folder ${program})
  set(told)
  foreach(line ${lines})
    if(line MATCHES "^([^ ]+)\\.")
      set(suite ${CMAKE_MATCH_1})
    elseif(NOT line MATCHES "DISABLED_" AND NOT suite IN_LIST told)
      list(APPEND told ${suite})
      add_test(${suite} ${path} --gtest_filter=${suite}.*)
      set_tests_properties(${suite} PROPERTIES TIMEOUT ${longest} LABELS ${folder} WORKING_DIRECTORY ${root})
      if(suite IN_LIST slow)
        set_tests_properties(${suite} PROPERTIES COST 1000)
      endif()
    endif()
  endforeach()
endforeach()
