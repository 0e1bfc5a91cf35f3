#!/usr/bin/env python3
"""Composes the pictures that explain the season of alliances, as shows.py does: for authors, not for players.

    tools/ui/seasons.py
"""
from PIL import ImageDraw

from news import SIZE, add, save
from shows import BLUE, GOLD, RED, night, thing

GREEN, VIOLET, GOLDEN, PALE = (26, 116, 84), (92, 52, 168), (245, 184, 46), (126, 152, 214)
CREW = (("Oak", 110, 300), ("Velvet", 655, 300), ("Falcon", 240, 340), ("Juniper", 525, 340), ("Titan", 385, 400))


def crew(picture, bright=(1.0, 1.0, 1.0, 1.0, 1.0)):
    for (who, x, height), light in zip(CREW, bright):
        add(picture, who, x, height, x > 400, light)


def way(picture, done):
    """Prizes along a progress bar."""
    draw = ImageDraw.Draw(picture)
    draw.rounded_rectangle([60, 300, 705, 336], 18, fill=(10, 14, 32))
    draw.rounded_rectangle([60, 300, 60 + 645 * done, 336], 18, fill=GOLDEN)
    for name, share, height in (("IconCash", 0.25, 120), ("IconGold", 0.6, 140), ("IconGold", 0.95, 170)):
        thing(picture, [name], 60 + 645 * share, 200, height)


def main():
    season, points, rank, eligible = night(BLUE), night(GREEN), night(GOLD), night(RED)
    crew(season)
    way(points, 0.62)
    for place, tall in enumerate((110, 180, 70)):
        x = 165 + 220 * place
        ImageDraw.Draw(rank).rectangle([x - 100, SIZE[1] - tall, x + 100, SIZE[1]], fill=GOLDEN if place == 1 else PALE)
        thing(rank, ["IconCurrencyAlliance"], x, SIZE[1] - tall - 85, 150 if place == 1 else 110)
    crew(eligible, (1.05, 0.25, 1.05, 1.05, 1.1))
    complete, energy, featured = night(VIOLET), night(GREEN), night(GOLD)
    for place in range(3):
        thing(complete, ["BoostXP"], 150 + 230 * place, 230 - 40 * place, 130 + 40 * place)
    thing(energy, ["IconStaminaAlliance"], SIZE[0] / 2, 210, 260)
    add(featured, "Comet", 280, 410, False, 1.1)
    thing(featured, ["BoostXP"], 590, 200, 200)
    pictures = {"AllianceSeasonInfoSeason": season, "AllianceSeasonInfoPoints": points, "AllianceSeasonInfoRank": rank,
                "AllianceSeasonInfoEligible": eligible, "AllianceSeasonInfoComplete": complete,
                "AllianceSeasonInfoEnergy": energy, "FeatureSuperstarInfo": featured}
    for name, picture in pictures.items():
        save(f"Popup/{name}", picture)


if __name__ == "__main__":
    main()
