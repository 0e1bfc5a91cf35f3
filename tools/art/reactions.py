"""How struck wrestlers take a blow: drawn instead of HitHead and the like, with which the fight computes. The balance comes
back before the guard. Nobody travels here, since the game drives each body back as far as the blow is hard. L and R name
the limb that strikes."""
from alone import BLOCK, alone
from stances import HEAVY

TRUNK = {name: value for name, value in HEAVY.items() if name.startswith(("hips", "spine", "chest", "head"))}


def aside(side):
    """The sign of a turn to where a blow with this limb sends the head: positive is to the wrestler's own left."""
    return -1 if side == "L" else 1


def other(side):
    return "R" if side == "L" else "L"


def stands_up(m, begin, trunk, **arms):
    """Thrown back, the body hangs there for a moment. Then the rear foot steps back and takes the weight, the hips rise
    over it, and after them the chest and the head. Nobody bends forward: if anything does that, it is the opponent."""
    m.phase(begin, A={**trunk, "footR.z": -0.3, "footR.yaw": -46, "overR": 0.1})
    m.phase(begin + 0.15, A={"hips.pitch": 5, "hips.z": -0.13, "hips.x": 0, "spine.pitch": -6, "spine.yaw": 0, "hips.y": -0.17})
    m.phase(begin + 0.28, A={"hips.yaw": -14, "spine.pitch": 2, "chest.pitch": 0, "chest.yaw": 5, "hips.z": -0.08, **arms})
    return m.phase(begin + 0.38, A={"chest.pitch": 4, "head.pitch": 4, "head.yaw": 0, "head.roll": 0})


def head(side):
    """The chin turns first and takes the shoulders along."""
    s, near, far = aside(side), other(side), side
    m = alone(f"reactions/Head{side}", 1.05)
    m.phase(0.06, A={"head.yaw": 48 * s, "head.pitch": -16, "head.roll": -14 * s, "chest.yaw": 14 * s, "chest.pitch": 0, "fist": 0.3}, hit={"A": 0.3})
    m.phase(0.2, A={"head.yaw": 40 * s, "head.pitch": -8, "chest.yaw": 30 * s, "chest.pitch": -6, "spine.pitch": -5, "spine.yaw": 10 * s, "hips.pitch": 0, "hips.z": -0.1, "hips.x": 0.05 * s, "hips.y": -0.16,
                    f"hand{near}.y": -0.14, f"hand{near}.z": 0.3, f"hand{far}.x": 0.5 if far == "L" else -0.5, f"hand{far}.y": 0.08, f"hand{far}.z": 0.2})
    return stands_up(m, 0.29, {"hips.z": -0.14, "head.yaw": 34 * s, "head.pitch": -10}, **{"hand.x": 0.3, "hand.y": -0.2, "hand.z": 0.24}).home(1.05)


def hard(side):
    """Goes round with the blow, with arms like ropes, which come up last."""
    s, near, far = aside(side), other(side), side
    m = alone(f"reactions/Hard{side}", 1.25)
    m.phase(0.06, A={"head.yaw": 58 * s, "head.pitch": -12, "head.roll": -18 * s, "chest.yaw": 20 * s, "chest.pitch": -4, "fist": 0.15}, hit={"A": 0.5})
    m.phase(0.22, A={"head.yaw": 62 * s, "head.pitch": -4, "hips.yaw": 24 * s, "chest.yaw": 36 * s, "spine.yaw": 14 * s, "chest.pitch": -6, "spine.pitch": -6, "hips.pitch": -2, "hips.z": -0.12, "hips.x": 0.08 * s, "hips.y": -0.2,
                     f"hand{near}.x": 0.3 if near == "L" else -0.3, f"hand{near}.y": -0.2, f"hand{near}.z": 0.1, f"hand{far}.x": 0.56 if far == "L" else -0.56, f"hand{far}.y": 0.1, f"hand{far}.z": 0.16})
    return stands_up(m, 0.33, {"hips.z": -0.17, "head.yaw": 54 * s, "head.pitch": -8}, **{"hand.x": 0.26, "hand.y": -0.34, "hand.z": 0.16}).home(1.25)


def chest():
    """The chest gives way, and the arms fly apart. Then a hand feels where it hurts."""
    m = alone("reactions/Chest", 1.1)
    m.phase(0.06, A={"chest.pitch": 26, "spine.pitch": -14, "hips.z": -0.08, "head.pitch": 28, "hand.x": 0.36, "hand.y": -0.04, "hand.z": 0.26, "fist": 0.1, "shrug": 12}, hit={"A": 0.3})
    m.phase(0.2, A={"chest.pitch": -12, "chest.yaw": -14, "spine.pitch": -10, "hips.pitch": -3, "hips.z": -0.06, "head.pitch": -12, "head.yaw": -12, "hips.y": -0.19, "hand.x": 0.56, "hand.y": -0.02, "hand.z": -0.02, "shrug": 0})
    return stands_up(m, 0.3, {"hips.z": -0.12, "head.pitch": -15}, **{"handR.x": 0.03, "handR.y": -0.02, "handR.z": 0.2, "fistR": 0.2, "elbowR": 1.4, "handL.x": 0.34, "handL.y": -0.32, "handL.z": 0.14}).phase(0.8).home(1.1)


def belly():
    """Folds over the blow, with the seat going back. One arm stays around the belly until the end."""
    m = alone("reactions/Belly", 1.05)
    m.phase(0.08, A={"hips.z": -0.16, "hips.pitch": 30, "spine.pitch": 20, "chest.pitch": 16, "head.pitch": 24, "hand.x": 0.24, "hand.y": -0.1, "hand.z": 0.44, "fist": 0.2, "hips.y": -0.12}, hit={"A": 0.4})
    m.phase(0.28, A={"hips.pitch": 38, "spine.pitch": 26, "hips.z": -0.2, "hips.y": -0.2, "head.pitch": 34, "hand.x": 0.08, "hand.y": -0.24, "hand.z": 0.19, "elbow": 1})
    m.phase(0.58, A={"hips.pitch": 24, "spine.pitch": 20, "chest.pitch": 14, "hips.z": -0.1, "head.pitch": 4, "handL.x": 0.26, "handL.y": -0.12, "handL.z": 0.3})
    return m.phase(0.8, A={**TRUNK, "hips.pitch": 14, "handL.y": 0.0}).home(1.05)


def leg():
    """The front leg is kicked from under the body, which sinks on it and limps back into the guard."""
    m = alone("reactions/Leg", 0.95)
    m.phase(0.08, A={"footL.z": 0.1, "footL.y": 0.08, "footL.pitch": 20, "hips.y": -0.24, "hips.roll": -12, "hips.x": 0.08, "hips.pitch": 20, "head.pitch": 20, "chest.roll": 8}, hit={"A": 0.3})
    m.phase(0.26, A={"footL.z": 0.02, "footL.y": 0.0, "footL.pitch": 30, "hips.y": -0.34, "hips.roll": -14, "hips.pitch": 26, "spine.pitch": 18, "handL.x": 0.16, "handL.y": -0.42, "handL.z": 0.26, "handR.x": -0.5, "handR.y": 0.02, "handR.z": 0.1, "fist": 0.2})
    m.phase(0.52, A={"hips.y": -0.22, "hips.roll": -4, "hips.x": -0.04, "chest.roll": 0, "footL.y": 0.05, "footL.z": 0.16, "handL.y": -0.3})
    return m.phase(0.68, A={**TRUNK, "footL.z": 0.28, "footL.y": 0, "footL.pitch": 0, "handL.y": -0.14}).home(0.95)


def block():
    """The forearms are pressed against the chest, the knees give, and the arms push back."""
    m = alone("reactions/Block", 0.75, BLOCK)
    m.phase(0.06, A={"hips.z": -0.12, "hips.y": -0.2, "hips.pitch": 6, "spine.pitch": 0, "chest.pitch": 8, "hand.y": 0.22, "hand.z": 0.17, "head.pitch": 28, "shrug": 14}, hit={"A": 0.4})
    m.phase(0.2, A={"hips.z": -0.18, "hips.y": -0.25, "hips.pitch": 8, "spine.pitch": -2, "chest.pitch": 4, "hand.y": 0.18, "head.pitch": 26})
    m.phase(0.42, A={**BLOCK, "hips.y": -0.2, "hips.pitch": 16, "spine.pitch": 12, "chest.pitch": 20, "hand.z": 0.36})
    return m.home(0.75, A=BLOCK)


MOVES = {f"reactions/{name}{side}": lambda move=move, side=side: move(side) for name, move in (("Head", head), ("Hard", hard)) for side in "LR"}
MOVES |= {"reactions/Chest": chest, "reactions/Belly": belly, "reactions/Leg": leg, "reactions/Block": block}
