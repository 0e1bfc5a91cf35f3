# Read before anything else: plain `cmake -S . -B build` takes Ninja.
if(NOT CMAKE_GENERATOR)
  set(CMAKE_GENERATOR Ninja CACHE INTERNAL "")
endif()
