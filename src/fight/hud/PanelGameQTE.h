// The quick-time events of pins and submissions.
#pragma once

class Fields;

// At rest: the events.
class PanelGameQTE
{
public:
    static inline int _info = 0;
    static inline int _ladderCount = 0;

    static void DescribeStatics(Fields& f);
};
