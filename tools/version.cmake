# The game's version is the time of its newest commit, such as "26.360.0212" for 2:12 on the 360th day of 2026, so that
# nobody has to update it. In a tree without commits, such as a packed or copied one, it is the time of the newest file,
# since files in archives have the commit's time.
#   cmake -Droot=TREE -Dfile=version.cpp -P tools/version.cmake
set(form "%y.%j.%H%M")
set(version)
if(EXISTS ${root}/.git) # the tree's own repository, not that of a folder further up
  execute_process(COMMAND ${CMAKE_COMMAND} -E env TZ=UTC0 git -C ${root} log -1 --format=%cd --date=format-local:${form}
                  OUTPUT_VARIABLE version OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
endif()
if(NOT version)
  file(GLOB_RECURSE files ${root}/src/* ${root}/content/* ${root}/app/*)
  foreach(each ${files})
    file(TIMESTAMP ${each} time ${form} UTC)
    if(time STRGREATER "${version}")
      set(version ${time})
    endif()
  endforeach()
endif()
file(CONFIGURE OUTPUT ${file} CONTENT "#include \"services/platform/Device.h\"

std::string Device::BuildVersion() { return \"${version}\"; }
")
