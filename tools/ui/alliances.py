#!/usr/bin/env python3
"""Makes the pictures of alliances, content/03_UI_Assets/Textures/Alliance: 132 crests, and the flags of countries. For
authors, not for players.

    apt-get install librsvg2-bin python3-pil
    npm install --prefix /tmp/pictures --ignore-scripts @phosphor-icons/core flag-icons
    tools/ui/alliances.py /tmp/pictures/node_modules

A crest is a sign on a shield: 44 signs, each on three shields of other shapes and colours.
"""
import io
import math
import pathlib
import re
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor

from PIL import Image

sys.path.append(str(pathlib.Path(__file__).resolve().parents[1]))
from game_tables import Enum  # noqa: E402

PACKAGES = pathlib.Path(sys.argv[1])
TEXTURES = pathlib.Path(__file__).resolve().parents[2] / "content/03_UI_Assets/Textures/Alliance"
SIZE = 160
FLAG = (128, 96)

SIGNS = """hand-fist crown lightning skull barbell fire sword horse star boxing-glove mountains anchor paw-print hammer
sun cat trophy cactus axe bird rocket-launch diamond cow castle-turret snowflake dog bomb moon-stars fish heart tornado
shield-star rabbit flame bug-beetle meteor clover cowboy-hat ghost planet spade pepper alien butterfly""".split()
METALS = [("FFE9A0", "B8741A"), ("F4F8FF", "6E7F9E"), ("F2B48A", "7A3C1E"), ("5A6480", "141A2C")]
FIELDS = [("FF5A4F", "7A0F1E"), ("3D8BFF", "10246E"), ("35C46A", "0B4A2C"), ("FFB52E", "9A3F06"), ("A35BFF", "361070"),
          ("22C7D6", "0A4658"), ("FF6FB0", "7A1250"), ("3B4562", "0D1120"), ("E8EEFA", "8093B8"), ("C7E04A", "466010"),
          ("FF7A2E", "7A1F0A")]
PALE = 8  # index of the field that is so pale that its sign is dark


def polygon(corners, radius, turn=0.0, inner=1.0):
    points = []
    for i in range(corners):
        angle = math.tau * i / corners + turn
        reach = radius * (inner if i % 2 else 1.0)
        points.append(f"{math.sin(angle) * reach:.1f} {-math.cos(angle) * reach:.1f}")
    return "M" + " L".join(points) + "Z"


SHAPES = ["M0 -92 C24 -76 52 -72 80 -74 C84 0 66 58 0 92 C-66 58 -84 0 -80 -74 C-52 -72 -24 -76 0 -92Z",
          "M0 -88 A88 88 0 1 1 0 88 A88 88 0 1 1 0 -88Z",
          polygon(6, 92),
          "M-78 -84 L-30 -84 L0 -70 L30 -84 L78 -84 L78 40 L0 92 L-78 40Z",
          polygon(8, 90, math.pi / 8),
          polygon(24, 92, 0.0, 0.88)]


def gradient(name, ends):
    return (f'<linearGradient id="{name}" x1="0" y1="0" x2="0.3" y2="1"><stop stop-color="#{ends[0]}"/>'
            f'<stop offset="1" stop-color="#{ends[1]}"/></linearGradient>')


def pattern(kind):
    """The division of the shield's field."""
    if kind == 0:
        rays = "".join(f'<path d="M0 0L{math.sin(a) * 140:.0f} {math.cos(a) * 140:.0f}L{math.sin(a + 0.2) * 140:.0f} '
                       f'{math.cos(a + 0.2) * 140:.0f}Z"/>' for a in [i * math.tau / 14 for i in range(14)])
        return f'<g fill="#fff" opacity="0.13">{rays}</g>'
    shapes = ["", "M-100 -100H0V100H-100Z", "M-100 -20L100 -100V-30L-100 50Z", "M-100 60L0 -10L100 60V110H-100Z"]
    return f'<path d="{shapes[kind]}" fill="#fff" opacity="0.14"/>'


def sign_called(name):
    source = (PACKAGES / f"@phosphor-icons/core/assets/fill/{name}-fill.svg").read_text()
    return "".join(f'<path d="{d}"/>' for d in re.findall(r' d="([^"]+)"', source))


def crest(number):
    sign, turn = number % len(SIGNS), number // len(SIGNS)
    shape = SHAPES[(sign + 2 * turn) % len(SHAPES)]
    metal = METALS[(sign // 3 + turn) % len(METALS)]
    field = (sign * 4 + turn * 3) % len(FIELDS)
    path = sign_called(SIGNS[sign])
    ends = ("3A4668", "0E1430") if field == PALE else ("FFFFFF", "D8E0F4")
    return f"""<svg xmlns="http://www.w3.org/2000/svg" width="{SIZE}" height="{SIZE}" viewBox="-98 -98 196 196"><defs>
{gradient("metal", metal)}{gradient("field", FIELDS[field])}{gradient("sign", ends)}
<clipPath id="inside"><path d="{shape}" transform="scale(0.86)"/></clipPath></defs>
<path d="{shape}" transform="translate(0 3)" fill="#000" opacity="0.45"/><path d="{shape}" fill="url(#metal)"/>
<path d="{shape}" transform="scale(0.89)" fill="#000" opacity="0.5"/>
<g clip-path="url(#inside)"><rect x="-98" y="-98" width="196" height="196" fill="url(#field)"/>{pattern((sign + turn) % 4)}
</g><g transform="translate(-62 -62) scale(0.485)"><g transform="translate(0 9)" opacity="0.4">{path}</g>
<g fill="url(#sign)">{path}</g></g></svg>"""


def plain(sign, ends, box):
    """A sign without a shield, on a field of two colours if there are any."""
    field = f'<rect width="{box[0]}" height="{box[1]}" fill="url(#field)"/>' if ends else ""
    return f"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 {box[0]} {box[1]}"><defs>
{gradient("field", ends or METALS[0])}{gradient("sign", METALS[0] if not ends else METALS[1])}</defs>{field}
<g transform="translate({box[0] / 2 - 128} {box[1] / 2 - 128})" fill="url(#sign)">{sign_called(sign)}</g></svg>"""


def save(svg, size, name, colours):
    png = subprocess.run(["rsvg-convert", "-w", str(size[0]), "-h", str(size[1])], input=svg.encode(),
                         stdout=subprocess.PIPE, check=True).stdout
    picture = Image.open(io.BytesIO(png)).convert("RGBA").quantize(colours, Image.Quantize.FASTOCTREE)
    picture.save(TEXTURES / f"{name}.png", optimize=True)


def save_crest(number):
    save(crest(number), (SIZE, SIZE), f"Alliance_{number + 1:02}", 200)


def save_flag(code):
    save((PACKAGES / f"flag-icons/flags/4x3/{code}.svg").read_text(), FLAG, f"Flags/{code}", 128)


(TEXTURES / "Flags").mkdir(parents=True, exist_ok=True)
save(plain("globe-hemisphere-west", FIELDS[1], (400, 300)), FLAG, "Flags/global", 128)
save(plain("flag-banner", FIELDS[7], (400, 300)), FLAG, "Flags/none", 128)
save(plain("ranking", None, (256, 256)), (96, 96), "RatingAlliance", 128)
codes = [code for code in Enum("screens/alliance/eCountryCode.h") if len(code) == 2]
with ThreadPoolExecutor() as pool:
    list(pool.map(save_crest, range(3 * len(SIGNS))))
    list(pool.map(save_flag, [code.lower() for code in codes]))
