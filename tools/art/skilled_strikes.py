"""How technical wrestlers and high-flyers strike (strikes.py)."""
from strikes import named

MOVES = named()
