#!/usr/bin/env python3
"""Composes pictures for the home screen's news and for explanations of the game, from portraits of
content/03_UI_Assets. For authors, not for players.

    apt-get install python3-numpy python3-pil
    tools/ui/news.py
"""
import math
import pathlib

from PIL import Image, ImageChops, ImageDraw, ImageFilter

from rays import ray

TEXTURES = pathlib.Path(__file__).resolve().parents[2] / "content/03_UI_Assets/Textures"
SIZE = (765, 423)  # one and a half times the size on a screen of 1080 lines


def stage(top, bottom, rays, size=SIZE):
    """A gradient with rays of light from above."""
    picture = Image.new("RGB", size)
    draw = ImageDraw.Draw(picture)
    for y in range(size[1]):
        share = y / size[1]
        draw.line([(0, y), (size[0], y)], fill=tuple(round(a + (b - a) * share) for a, b in zip(top, bottom)))
    light = Image.new("L", size)
    for i in range(9):
        angle = math.radians(-60 + i * 15)
        start = (size[0] / 2 + 60 * math.sin(angle), -40)
        ImageDraw.Draw(light).polygon(ray(start, math.pi - angle, 0.1, 900), fill=70 if i % 2 else 40)
    picture.paste(Image.new("RGB", size, rays), mask=light.filter(ImageFilter.GaussianBlur(6)))
    return picture


def add(picture, who, x, height, mirrored=False, bright=1.0, folder="Characters"):
    """Adds a portrait. Arms that are cut off at its edge fade out."""
    portrait = Image.open(TEXTURES / folder / f"{who}.png").convert("RGBA").resize((height, height), Image.LANCZOS)
    sides = Image.new("L", (height, 1))
    sides.putdata([min(255, 9 * min(x, height - 1 - x)) for x in range(height)])
    portrait.putalpha(ImageChops.multiply(portrait.getchannel("A"), sides.resize((height, height))))
    if mirrored:
        portrait = portrait.transpose(Image.FLIP_LEFT_RIGHT)
    place = (round(x - height / 2), picture.height - height + 14)
    shadow = portrait.getchannel("A").filter(ImageFilter.GaussianBlur(10)).point(lambda a: a * 0.7)
    picture.paste((4, 6, 16), (place[0] + 8, place[1] + 8), shadow)
    body = portrait.convert("RGB").point(lambda c: min(255, int(c * bright)))
    picture.paste(body, place, portrait.getchannel("A"))


def save(name, picture):
    """Skin and light need more colours than a palette has."""
    (TEXTURES / f"{name}.png").unlink(missing_ok=True)
    picture.save(TEXTURES / f"{name}.jpg", quality=90, subsampling=0, optimize=True)


def wire(picture):
    """The wire of a cage."""
    bars = ImageDraw.Draw(picture)
    for x in range(-400, 800, 46):
        for top, bottom in ((x, x + SIZE[1]), (x + SIZE[1], x)):
            bars.line([(top, 0), (bottom, SIZE[1])], fill=(150, 156, 170), width=3)


def main():
    squad = stage((40, 66, 150), (12, 18, 48), (150, 190, 255))
    for who, x, height, bright in (("Granite", 130, 300, 0.75), ("Oak", 640, 300, 0.75), ("Polar", 265, 340, 0.9),
                                   ("Juniper", 515, 330, 0.9), ("Titan", 390, 400, 1.1)):
        add(squad, who, x, height, x > 400, bright)
    versus = stage((160, 30, 46), (30, 8, 22), (255, 190, 120))
    add(versus, "Falcon", 215, 410, False, 1.1)
    add(versus, "Baker", 560, 400, True, 1.05)
    settings = stage((110, 72, 16), (28, 18, 14), (255, 226, 150))
    add(settings, "Comet", 540, 410, True, 1.1)
    office = stage((30, 110, 104), (8, 26, 34), (180, 255, 230))
    for who, x, height in (("Magpie", 170, 320), ("Duchess", 600, 320), ("Baron", 390, 390)):
        add(office, who, x, height, x > 400, folder="TeamManagers")
    corner = stage((86, 40, 150), (20, 10, 44), (220, 190, 255))
    add(corner, "Professor", 150, 320, folder="TeamManagers")
    for who, x in (("Granite", 380), ("Titan", 590)):
        add(corner, who, x, 360)
    alliance = stage((28, 92, 170), (8, 20, 52), (170, 220, 255))
    for who, x, height in (("Juniper", 150, 330), ("Oak", 620, 330), ("Polar", 390, 390)):
        add(alliance, who, x, height, x > 400)
    events = stage((176, 96, 20), (40, 18, 10), (255, 220, 150))
    for who, x, height in (("Comet", 190, 390), ("Baker", 570, 390)):
        add(events, who, x, height, x > 400)
    cage = stage((60, 66, 84), (12, 14, 22), (210, 220, 240))
    for who, x, height in (("Granite", 200, 390), ("Titan", 560, 400)):
        add(cage, who, x, height, x > 400)
    wire(cage)
    ring = stage((28, 120, 150), (10, 20, 46), (200, 245, 255))
    for who, x, height in (("Baker", 140, 320), ("Juniper", 630, 320), ("Titan", 385, 400)):
        add(ring, who, x, height, x > 400)
    duos = stage((120, 44, 160), (24, 10, 48), (230, 190, 255))
    for who, x, height, bright in (("Oak", 110, 300, 0.7), ("Juniper", 640, 300, 0.7), ("Comet", 270, 370, 1.05), ("Baker", 500, 390, 1.05)):
        add(duos, who, x, height, x > 400, bright)
    trios = stage((30, 120, 70), (8, 28, 30), (190, 255, 210))
    for who, x, height, bright in (("Granite", 130, 320, 0.8), ("Oak", 640, 320, 0.8), ("Polar", 385, 390, 1.05)):
        add(trios, who, x, height, x > 400, bright)
    stars = stage((180, 110, 20), (44, 20, 12), (255, 230, 160))
    for who, x, height in (("Oak", 120, 310), ("Falcon", 640, 310), ("Titan", 265, 380), ("Baker", 500, 380)):
        add(stars, who, x, height, x > 400)
    shelves = stage((150, 44, 96), (36, 8, 34), (255, 200, 220))
    for who, x, height, folder in (("Mantis", 150, 330, "Characters"), ("Ray", 620, 330, "Characters"), ("Baron", 385, 400, "TeamManagers")):
        add(shelves, who, x, height, x > 400, folder=folder)
    friends = stage((20, 110, 120), (6, 24, 40), (180, 250, 255))
    for who, x, height, bright in (("Velvet", 120, 310, 0.8), ("Walrus", 640, 310, 0.8), ("Scarecrow", 270, 370, 1.0), ("Thistle", 510, 370, 1.0)):
        add(friends, who, x, height, x > 400, bright)
    for_half = stage((24, 104, 60), (6, 24, 24), (200, 255, 210))
    for who, x, height, folder in (("Walrus", 150, 330, "Characters"), ("Falcon", 620, 330, "Characters"), ("Magpie", 385, 400, "TeamManagers")):
        add(for_half, who, x, height, x > 400, folder=folder)
    saturday = stage((150, 50, 20), (40, 10, 20), (255, 210, 150))
    for who, x, height, folder in (("Velvet", 150, 330, "Characters"), ("Thunder", 620, 330, "Characters"), ("Duchess", 385, 400, "TeamManagers")):
        add(saturday, who, x, height, x > 400, folder=folder)
    starter = stage((44, 80, 190), (10, 14, 56), (255, 226, 150))
    for who, x, height, folder in (("Juniper", 170, 350, "Characters"), ("Titan", 600, 360, "Characters"), ("Professor", 385, 400, "TeamManagers")):
        add(starter, who, x, height, x > 400, folder=folder)
    everybody = stage((70, 44, 130), (14, 10, 38), (255, 224, 150))
    for who, x, height, bright in (("Falcon", 90, 280, 0.7), ("Oak", 680, 280, 0.7), ("Baker", 200, 330, 0.85), ("Polar", 575, 330, 0.85), ("Juniper", 310, 370, 1.0), ("Comet", 470, 390, 1.1)):
        add(everybody, who, x, height, x > 400, bright)
    for name, picture in {"Events/OneStar": stars, "Events/Duos": duos, "Events/Trios": trios, "Events/PveBannerCommonBg": ring, "Alliance/Locked": alliance, "Alliance/LockedEvents": events, "Alliance/LockedCage": cage, "NewsFeed/Squad": squad, "NewsFeed/Versus": versus, "NewsFeed/Settings": settings,
                          "NewsFeed/DailyOffers/Wednesday": for_half, "NewsFeed/DailyOffers/Saturday": saturday, "NewsFeed/IngameOffers/StarterPack": starter, "Popup/Managers": office,
                          "Popup/ManagersCorner": corner, "WhatsNew/WhatsNew": everybody, "../../services/news/Shelves": shelves, "../../services/news/Friends": friends}.items():
        (TEXTURES / name).parent.mkdir(exist_ok=True)
        picture.save(TEXTURES / f"{name}.png", optimize=True)


if __name__ == "__main__":
    main()
