// Reads records as JSON from web addresses. Writing isn't supported.
// At rest: a layout that names it.
#pragma once

#include "core/data/IASynchronizeProtocol.h"

class iWeb : public IASynchronizeProtocol
{
public:
    Routine GetObjectAsync(std::string path, Place object, CallBack callBack) override;
    Routine SetObjectAsync(std::string path, Place object, CallBack callBack) override;
};

/// iWeb under another name, which some data files use.
class iAssetBundle : public iWeb
{};
