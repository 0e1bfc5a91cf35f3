"""How each class of wrestlers strikes: drawn instead of the blows in alone.py, with which the fight computes for
everybody. So each clip takes as long as the fight's, hits with a limb on the same side in the same moment, and its root
travels the same way. The clips are in files for two classes each."""
import functools

import alone
from alone import strike

BLOWS = {move.__name__.title().replace("_", ""): move for move in alone.MOVES}


@functools.cache
def shared(blow):
    """The fight's own blow."""
    return BLOWS[blow]()


def own(kind, blow, limb, spot, winds_up, strikes, follows=None):
    """A class's own blow with this limb to this spot. `winds_up` and `follows`: the poses before and after it, by the
    share of that time which has passed; `strikes`: the pose in which it hits."""
    fight = shared(blow)
    hit, strength = next((time, strength) for time, who, strength in fight.hits if who == "B")
    m = alone.alone(f"strikes/{kind}/{blow}", fight.seconds, roots=blow)
    for share, pose in winds_up.items():
        m.phase(hit * share, A=pose)
    # the fight carries the body so far
    ahead = fight.clips["A"].keys.get("root.z", {}).get(hit)
    strike(m, hit, strength, limb, spot, {**({"at": (0, ahead, 0)} if ahead else {}), **strikes})
    left = fight.seconds - m.last
    for share, pose in (follows or {}).items():
        m.phase(fight.seconds - left * (1 - share), A=pose)
    return m.home(fight.seconds)


def named(*moves):
    """Clips by their names, from functions such as brawler_jab."""
    return {"strikes/" + kind.upper() + "/" + blow.title().replace("_", ""): move for move in moves for kind, _, blow in [move.__name__.partition("_")]}
