# CMake generated Testfile for 
# Source directory: /work/data
# Build directory: /work/data/build-san
# 
# This file includes the relevant testing commands required for 
# testing this directory and lists subdirectories to be tested as well.
include("/work/data/build-san/engine_tests[1]_include.cmake")
