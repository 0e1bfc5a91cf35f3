"""How powerhouses and brawlers strike (strikes.py)."""
from strikes import named, own


def powerhouse_jab():
    """Pushes a heavy palm into the face, without any hurry."""
    return own("POWERHOUSE", "Jab", "HandL", "Head.front",
               {0.5: {"hips.yaw": -4, "chest.yaw": 26, "hips.y": -0.17, "hips.pitch": 4, "handL.x": 0.4, "handL.y": 0.3, "handL.z": 0.02, "elbowL": 1.6, "fist": 0, "handL.bend": -50}},
               {"hips.z": 0.1, "hips.yaw": -44, "chest.yaw": -22, "hips.pitch": 20, "chest.pitch": 12, "handL.x": 0.02, "handL.y": 0.3, "handL.z": 0.78, "aimL": 1, "fistL": 0, "handL.bend": -70, "shrugL": 12},
               {0.35: {"hips.yaw": -50, "chest.yaw": -28, "handL.y": 0.2}})


MOVES = named(powerhouse_jab)
