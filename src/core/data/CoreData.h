#pragma once

/// Registers the classes of packaged tables, and those that read records, so that data can name them.
void RegisterCoreData();
