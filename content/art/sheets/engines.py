"""Every train type's engine with its first wagon, and the carriage that is coupled behind."""
from rolling import *

pictures = Pictures("trains")
for t in train_types():
    pictures.add(f"pic/train/{t.picture()}", Layout(t).width, HEIGHT, locomotive, t)
    pictures.add(f"pic/carriage/{t.carriage()}", CARRIAGE, HEIGHT, carriage, t)


def first_choice(p):
    locomotive(p, next(t for t in train_types() if t.id == 1))


# Shown for a type that the tables don't know (yet).
pictures.add("pic/train/t_0607.png", Layout(train_types()[0]).width, HEIGHT, first_choice)
