if(EXISTS "/work/data/build-san/engine_tests")
  if(NOT EXISTS "/work/data/build-san/engine_tests[1]_tests.cmake" OR
     NOT "/work/data/build-san/engine_tests[1]_tests.cmake" IS_NEWER_THAN "/work/data/build-san/engine_tests" OR
     NOT "/work/data/build-san/engine_tests[1]_tests.cmake" IS_NEWER_THAN "${CMAKE_CURRENT_LIST_FILE}")
    include("/usr/share/cmake-3.25/Modules/GoogleTestAddTests.cmake")
    gtest_discover_tests_impl(
      TEST_EXECUTABLE [==[/work/data/build-san/engine_tests]==]
      TEST_EXECUTOR [==[]==]
      TEST_WORKING_DIR [==[/work/data]==]
      TEST_EXTRA_ARGS [==[]==]
      TEST_PROPERTIES [==[TIMEOUT;120;LABELS;engine]==]
      TEST_PREFIX [==[]==]
      TEST_SUFFIX [==[]==]
      TEST_FILTER [==[]==]
      NO_PRETTY_TYPES [==[FALSE]==]
      NO_PRETTY_VALUES [==[FALSE]==]
      TEST_LIST [==[engine_tests_TESTS]==]
      CTEST_FILE [==[/work/data/build-san/engine_tests[1]_tests.cmake]==]
      TEST_DISCOVERY_TIMEOUT [==[5]==]
      TEST_XML_OUTPUT_DIR [==[]==]
    )
  endif()
  include("/work/data/build-san/engine_tests[1]_tests.cmake")
else()
  add_test(engine_tests_NOT_BUILT engine_tests_NOT_BUILT)
endif()
