#pragma once

/// Registers the packaged tables and the classes that read records, so that data can name them.
void RegisterCoreData();
