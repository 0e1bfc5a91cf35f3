"""How showmen and wildcards strike (strikes.py)."""
from strikes import named

MOVES = named()
