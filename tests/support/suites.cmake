# Registers each test suite as one test of ctest. Its output names the cases that have failed. To run a single case:
# `build/engine_tests --gtest_filter=Routine.AwaitsALambdaWithCapturedValues`.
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
  set(filters ${cases_${folder}}) # single cases that CMakeLists.txt chooses; without any, all suites of the folder
  if(NOT filters)
    foreach(line ${lines})
      if(line MATCHES "^([^ ]+)\\.")
        set(suite ${CMAKE_MATCH_1})
      elseif(NOT line MATCHES "DISABLED_")
        list(APPEND filters ${suite}.*)
      endif()
    endforeach()
    list(REMOVE_DUPLICATES filters)
  endif()
  foreach(filter ${filters})
    string(REPLACE ".*" "" name ${filter})
    add_test(${name} ${path} --gtest_filter=${filter})
    set_tests_properties(${name} PROPERTIES TIMEOUT ${longest} LABELS ${folder})
    if(name IN_LIST slow)
      set_tests_properties(${name} PROPERTIES COST 1000)
    endif()
  endforeach()
endforeach()
